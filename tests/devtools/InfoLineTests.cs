/*
 * Checks the text of the version line in the debug info panel for combinations of debug flag,
 * player id, room and match. Each case sets the configuration, registers the modules with the
 * kernel and runs frames until the panel manager is enabled. It then sets the uid, opens the panel
 * and holds the line against a pattern made from the expected text.
 */
using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Tests;
using Tovan.Vantorra.LogicDefines;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Debug.Tests;

/// <summary>What a picture of any screen tells about the game it was taken in.</summary>
public sealed class InfoLineTests : FreshWorld
{
    [Theory]
    [InlineData(false, 0, 0, 0, "1.0.* A DATE")]
    [InlineData(false, 77, 0, 0, "1.0.* A DATE 77")]
    [InlineData(false, 77, 42, 0, "1.0.* A DATE 77 42")]
    [InlineData(false, 77, 42, 7, "1.0.* A DATE 77 7")]     // the match says more than the room it came from
    [InlineData(false, 0, 42, 0, "1.0.* A DATE 0 42")]
    [InlineData(true, 77, 0, 7, "1.0.* 1 A Dev DATE 77 7")]
    public void The_line_names_build_region_player_and_match(bool isDebug, int uid, int room, int match, string expected)
    {
        ConfigManager.Inst.Init();
        ConfigManager.Inst.SetProperty(AppConst.IsDebug, isDebug ? "true" : "false");
        ServerConfig.Init();
        StandIn game = StandIn.For<IGamePlay>();
        game.Answers["get_GameRid"] = _ => match;
        game.Answers["get_RoomInfo"] = _ => room == 0 ? null : new RoomInfoData { Rid = room };
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        AccountManager account = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(account).RegisterModule(game).RegisterModule(new QaviManager([.. QaviCodeGenerated.UIBindProvider.Get()])).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
        account.SetUid(uid);

        Kernel.Inst.UI!.OpenPanel(PanelName.DebugInfoPanel);
        // 80 frames of 0.02 are 1.6 seconds of game time for the panel to open and write its line.
        for (int i = 0; i < 80; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        string line = ((DebugInfoPanel)PanelMgr.Inst.GetPanelInfo(PanelName.DebugInfoPanel)!.UIBasePanel!).TxtVersionInfo.Value;
        DateTime now = DateTime.Now;
        // Dots are escaped first, because the later replacements bring in regex characters of
        // their own: "1.0.*" ends as "1\.0\.\S*". The closing "$" makes a line with an extra
        // number fail.
        string pattern = "^" + expected.Replace(".", @"\.", StringComparison.Ordinal).Replace("*", @"\S*", StringComparison.Ordinal)
            .Replace("DATE", $@"{now.Year}/{now.Month}/{now.Day} \d+:\d+:\d+", StringComparison.Ordinal) + "$";
        Assert.Matches(pattern, line);
    }
}
