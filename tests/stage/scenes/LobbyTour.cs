/*
 * Runs the whole game against servers started in the same process and steers it by a short script.
 * Build starts the servers, makes the region list point to them, adds the game's entry component
 * and lets Walk run on its own. Walk creates the player, waits for the hall and hands the steps of
 * DO one by one to Do. Do turns the words of a step into calls on the lobby, the panels or the
 * event system, with Shown, Part and Press as its tools. The first step that throws ends the
 * script, and the application quits either way.
 */
using System.Globalization;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.LocalServer;
using Tovan.Network;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Stage.Scenes;

/// <summary>The whole game with servers of its own: a new player walks into the hall and does what he is told. NAME is his.</summary>
/// <remarks>
/// DO="garage 1004; wait 60; shot car.png; raise GarageCarPanel EventOnBtnWheelConfig". Give it enough frames; it ends when all is done. LEVEL draws it as players get it.
/// got CAR (its film), open PANEL [number], car PANEL CAR (with a row of the table), close PANEL, news KIND [TEXT [TEXT]] (with _ for blanks), press PANEL PART, tab PANEL INDEX, record, raise PANEL EVENT, result POINTS COINS [limit], row PANEL LIST INDEX [PART], type PANEL PART TEXT, until PANEL, wait FRAMES, say LANGUAGE.
/// </remarks>
public sealed class LobbyTour : StageScene
{
    /// <summary>The land is hardly drawn where no picture is taken: drawing without a graphics card takes long.</summary>
    private const float OnTheWay = 0.1f;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    public override void Build()
    {
        // Port 0 lets the system choose free ports, which is why the addresses are read back from
        // the servers below. The new Guid gives this run an account file of its own, so that the
        // player starts as a new one.
        LocalServers servers = LocalServers.Start(new LocalServerOptions { NotesOfNewAccounts = LocalServerOptions.HadLessons, HttpPort = 0, LobbyPort = 0, MatchPort = 0, AccountFile = Path.Combine(DataFolder.Path, $"tour-{Guid.NewGuid():N}.json") });
        var lobby = new AddressInfo { host = servers.LobbyAddress.Address.ToString(), port = servers.LobbyAddress.Port };
        // Development and release both lead to the local servers, so it does not matter which of
        // the two the game picks. The code is that of the current region, so that a search by
        // region finds this entry.
        Network.Configs.RegionInfo region = new() { Code = ServerConfig.GetCurrentRegion(), DevAddress = servers.HttpAddress, ReleaseAddress = servers.HttpAddress, DevGameServer = lobby, ReleaseGameServer = lobby };
        // Has to be in place before ServerConfig.Init and the entry component run, so that they
        // meet the local region and no other.
        Assets.Provide("application/RegionInfos", () => new RegionInfos { Infos = [region] });
        ServerConfig.Init();
        App.Quitting += servers.Dispose;
        new SceneObject("Entry").AddComponent<Vantorra.Entry.Main>();
        Walk().Forget();
    }

    private static async GameTask Walk()
    {
        await Shown(PanelName.LoginCharacterCreationPanel);
        Part(PanelName.LoginCharacterCreationPanel, "TsfNicknameInputBox").GetComponent<InputField>()!.Value = Environment.GetEnvironmentVariable("NAME") ?? "Dune Fox";
        await Press(Part(PanelName.LoginCharacterCreationPanel, "BtnNext"));
        await Shown(PanelName.HallPanel);
        // The hall can be open while the loading panel still covers it, and the script should
        // begin with the hall in view.
        await GameTask.Until(static () => !IsOpen(PanelName.LoadingPanel));
        // Only the presence of LEVEL is tested here; the level itself comes from
        // ChosenGraphics.Wanted.
        if (Environment.GetEnvironmentVariable("LEVEL") is not null)
        {
            ChosenGraphics.Set(ChosenGraphics.Wanted, SceneEnum.Home);
        }

        await Draw(OnTheWay);
        // Steps are trimmed and empty ones dropped, so a semicolon at the end or blanks around it
        // do no harm.
        foreach (string step in (Environment.GetEnvironmentVariable("DO") ?? "wait 40; shot hall.png").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            Log.Info("Tour: " + step);
            try
            {
                // At most five words: the fifth keeps the rest of the line with its blanks. 'type
                // P X a b c' becomes type, P, X, a and 'b c', which the type step joins again to
                // 'a b c'.
                await Do(step.Split(' ', 5));
            }
            catch (Exception error)
            {
                // Later steps usually build on the screen this one should have reached, so the
                // rest is dropped. The loop is left normally, so the application still quits.
                Log.Exception(error);
                break;
            }
        }

        App.Quit();
    }

    private static async GameTask Do(string[] step)
    {
        // The patterns go by the first word and by the number of words, so 'garage' and 'garage
        // 1004' are different steps. A known verb with too few or too many words falls through to
        // the default.
        switch (step)
        {
            case ["wait", var frames]:
                int rest = int.Parse(frames, CultureInfo.InvariantCulture);
                // Zero or a negative number waits for no frame at all.
                while (rest-- > 0)
                {
                    await GameTask.NextFrame();
                }

                break;
            case ["shot", var file]:
                // Two frames at full scale come before the picture and two after it, so that the
                // saving still finds the full scale if it happens at the end of a frame. Only then
                // does the land go back to the cheap scale.
                await Draw(1);
                Window.SavePicture(Path.GetFullPath(file));
                await Draw(1);
                await Draw(OnTheWay);
                break;
            case ["say", var language]:
                Localisation.CurrentLanguageCode = language;
                break;
            case ["garage"]:
                Lobby.EnterState<CarGarageModule>();
                await Shown(PanelName.GaragePanel);
                break;
            case ["garage", var car]:
                Lobby.EnterState<CarGarageModule, int, bool>(int.Parse(car, CultureInfo.InvariantCulture), false);
                await Shown(PanelName.GarageCarPanel);
                break;
            case ["got", var car]:
                Lobby.GetModule<CarGarageModule>()!.OnGetNewCar(int.Parse(car, CultureInfo.InvariantCulture));
                break;
            case ["enter", var module]:
                Enter(module);
                break;
            case ["car", var panel, var car]:
                Kernel.Inst.UI!.OpenPanel(panel, Kernel.Inst.GetModule<IGameplayConfig>()!.CarConfigs.GetOrDefault(int.Parse(car, CultureInfo.InvariantCulture))!);
                await Shown(panel);
                break;
            // The slice takes what follows the coins. 'result 40 300' leaves it empty and the
            // limit unreached, while 'result 40 300 limit' sets it. The 40 points make the score
            // 2840 against the former 2800.
            case ["result", var points, var coins, .. var limit]:
                int score = int.Parse(points, CultureInfo.InvariantCulture);
                RankingChangeInfo change = new() { Score = 2800 + score, Level = 41, AddCoin = int.Parse(coins, CultureInfo.InvariantCulture), ReachedCoinLimit = limit is ["limit"] };
                Kernel.Inst.UI!.OpenPanel(PanelName.RiseupPanel, new RiseupPanelParam { RankingChangeInfo = change, LastRankLevel = 41, LastRankScore = 2800 });
                await Shown(PanelName.RiseupPanel);
                break;
            case ["open", var panel, var number]:
                Kernel.Inst.UI!.OpenPanel(panel, int.Parse(number, CultureInfo.InvariantCulture));
                await Shown(panel);
                break;
            case ["open", var panel]:
                Kernel.Inst.UI!.OpenPanel(panel);
                await Shown(panel);
                break;
            case ["close", var panel]:
                Kernel.Inst.UI!.ClosePanel(panel);
                break;
            // Words are split at blanks, so an underscore stands for a blank inside one text: 'a_b
            // c' gives the two texts 'a b' and 'c'. KIND has to be a name in GameTipType, or
            // Enum.Parse throws and the tour ends.
            case ["news", var kind, .. var texts]:
                Kernel.Event.Invoke(UIEventName.EnterInGameModule); // only then do they show
                Vantorra.GamePlay.Tip.Show(Enum.Parse<cfg.GameTipType>(kind), [.. texts.Select(static text => text.Replace('_', ' '))]);
                break;
            case ["record"]:
                GameRecordInfo record = new() { GameMode = 23, Rank = 3, TeamCount = 12, PkWimTimes = 4, EnterFinal = true, IsWinner = true, AliveDurationSec = 768 };
                // Four drivers, 101 to 104. The remainder gives them 1, 2, 3 and 0 wins, so that
                // the rows differ.
                for (int uid = 101; uid < 105; uid++)
                {
                    record.Detail.Add(new GameRecordDetailInfo { PkWinTimes = uid % 4, AliveDurationSec = 700, UserInfo = new UserInfo { UserBaseInfo = new UserBaseInfo { Uid = uid, Nickname = $"Driver {uid}", HeadImg = $"{uid - 100}" }, RankLevel = new RankingLevelInfo { Level = 33 } } });
                }

                Kernel.Inst.UI!.OpenPanel(PanelName.BattleRecordDetailPanel, record);
                await Shown(PanelName.BattleRecordDetailPanel);
                break;
            case ["until", var panel]:
                await Shown(panel);
                break;
            case ["press", var panel, var part]:
                await Press(Part(panel, part));
                break;
            case ["tab", var panel, var index]:
                // Panels keep their tabs under one of two names. The first may be missing, but if
                // the second is missing too, Part throws with the name of the panel.
                await Press((Screen(panel).OwnerRectTransform.FindDeep("TsfTabsRoot") ?? Part(panel, "TsfTabList")).GetChild(int.Parse(index, CultureInfo.InvariantCulture)));
                break;
            case ["type", var panel, var part, .. var text]:
                Part(panel, part).SceneObject.GetComponentInChildren<InputField>()!.Value = string.Join(' ', text);
                break;
            // Finds the button by the event it is bound to and not by its name. Inactive buttons
            // count as well, the first match wins, and First throws if no button raises the event.
            case ["raise", var panel, var raised]:
                await Press(Screen(panel).OwnerGameObject.GetComponentsInChildren<QaviBind.UIEventBindClick>(includeInactive: true).First(click => click.EventName == raised).Transform);
                break;
            // INDEX is looked up among the rows the recycled list shows. With a part named, that
            // part inside the row is pressed, otherwise the row itself.
            case ["row", var panel, var list, var index, .. var part]:
                RectTransform row = Part(panel, list).GetComponent<RecycledView>()!.ShownAt(int.Parse(index, CultureInfo.InvariantCulture)).Rect;
                await Press(part is [var name] ? row.FindDeep(name)! : row);
                break;
            default:
                throw new FormatException($"What is '{string.Join(' ', step)}'?");
        }
    }

    /// <summary>
    /// Waits two frames after setting the scale, so that the new scale has been drawn when the
    /// caller goes on. Without a main camera it only waits.
    /// </summary>
    private static async GameTask Draw(float scale)
    {
        if (Camera.Main is { } camera)
        {
            camera.RenderScale = scale;
        }

        await GameTask.NextFrame();
        await GameTask.NextFrame();
    }

    /// <summary>
    /// Only states entered without arguments belong here. A new name needs a case of its own, as an
    /// unknown one throws and so ends the tour.
    /// </summary>
    private static void Enter(string module)
    {
        switch (module)
        {
            case "profile": Lobby.EnterState<Vantorra.GamingPeripheralSystem.UserInfo.UserInfoModule>(); break;
            case "ranking": Lobby.EnterState<RankingModule>(); break;
            case "friends": Lobby.EnterState<Vantorra.GamingPeripheralSystem.Friend.FriendModule>(); break;
            case "hall": Lobby.EnterState<HallModule>(); break;
            default: throw new FormatException($"There is no way to '{module}'.");
        }
    }

    /// <summary>
    /// Comparing with true makes a missing UI count as closed, so this can be asked before the UI
    /// exists.
    /// </summary>
    private static bool IsOpen(string panel) => Kernel.Inst.UI?.ActiveSelf(panel) == true;

    /// <summary>
    /// Has no time limit: a panel that doesn't open holds the script at this step.
    /// </summary>
    private static GameTask Shown(string panel) => GameTask.Until(() => IsOpen(panel));

    /// <summary>
    /// Expects a panel that has already been opened, so a step should wait with Shown or 'until'
    /// before it reaches for parts.
    /// </summary>
    private static BasePanel Screen(string panel) => PanelMgr.Inst.GetPanelInfo(panel)!.UIBasePanel!;

    /// <summary>
    /// A missing part throws with both names, which Walk logs, so a mistyped step can be recognised
    /// in the log.
    /// </summary>
    private static Transform Part(string panel, string name) => Screen(panel).OwnerRectTransform.FindDeep(name) ?? throw new FormatException($"{panel} has no {name}.");

    /// <summary>
    /// Waits while the button has a Selectable that refuses input; an object without one passes at
    /// once. The click goes straight to the handlers on this very object, without a pointer
    /// position, so whatever lies over the button does not stop it, and handlers on its parents are
    /// not called.
    /// </summary>
    private static async GameTask Press(Transform button)
    {
        await GameTask.Until(() => button.GetComponent<Selectable>() is not { CanInteract: false });
        PointerEvent press = new();
        foreach (IPointerClick part in button.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }
    }
}
