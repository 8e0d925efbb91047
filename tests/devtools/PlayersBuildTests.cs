/*
 * Tries the ways to the debug console one after the other: property files, saved preferences, key
 * presses, a direct call to open the panel, and the console's own requests. The files and
 * preferences are written before the hall is entered, so that they are in place for the whole
 * start. The panel must stay closed throughout, and both requests must be refused.
 */
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.Tests;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Debug;
using VantorraV2.Http.PeripheralSystem.Debug;
using Key = Tovan.Engine.Key;

namespace Tovan.Vantorra.Debug.Tests;

/// <summary>Players find no way to the developers' tools.</summary>
public sealed class PlayersBuildTests : LobbyWorld
{
    [Fact]
    public void No_key_file_or_answer_opens_the_console()
    {
        foreach (string file in (string[])["application.properties", "application.gnu_linux_64.properties", "application.windows.properties", "application.osx.properties"])
        {
            File.WriteAllText(Path.Combine(DataFolder.Path, file), "application.debug = true\n");
        }

        Preferences.SetInt(AppConst.IsDebug, 1);
        Preferences.SetString(AppConst.IsDebug, "true");
        EnterHall();
        Assert.Null(PanelMgr.Inst.GetPanelInfo(PanelName.DebugPanel)?.UIBasePanel);

        // Each key stays down for two frames before its release, so that code which asks for keys
        // once a frame gets to see it.
        foreach (Key key in Enum.GetValues<Key>())
        {
            Input.Feed.Press(key);
            Frames(2);
            Input.Feed.Release(key);
        }

        Kernel.Inst.UI!.OpenPanel(PanelName.DebugPanel);
        Frames(100);
        Assert.False(IsOpen(PanelName.DebugPanel));
        Assert.DoesNotContain(SceneObject.FindComponents<LogViewer>(includeInactive: true), static viewer => viewer.IsShowing);

        // The console's own calls, made by hand: the servers do nothing of it.
        int replies = 0;
        int refusals = 0;
        DebugDataManager.Inst.ReqAddCoin(new AddCoinCs { Coin = 100 }, _ => replies++, (_, _, _) => refusals++);
        DebugDataManager.Inst.ReqUpdateRankLevel(new UpdateRankLevelCs { Uid = Kernel.Inst.Account!.Uid, RankScore = 100 }, _ => replies++, (_, _, _) => refusals++);
        // The sum reaches 2 whichever way the answers fall, so a granted request ends the wait too
        // and then fails the check for 0 replies.
        WaitUntil(() => replies + refusals == 2, "both answers");
        Assert.Equal(0, replies);
    }
}
