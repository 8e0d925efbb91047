using QaviFramework;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Translate;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamePlay.Tests.Panels;

/// <summary>Where does one start, and with which car?</summary>
public sealed class StartChoiceTests : FreshWorld
{
    private readonly DeskMatch _match;

    public StartChoiceTests()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        Account.AccountManager account = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(account).RegisterModule(new GameplayConfig())
            .RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
        GameTask tables = Kernel.Inst.GetModule<IGameplayConfig>()!.LoadConfig();
        Assert.True(FrameLoop.RunUntil(() => tables.IsDone));
        account.SetUid(DeskMatch.Self);
        _match = new DeskMatch();
        Player self = DeskMatch.Driver(DeskMatch.Self, 1);
        self.BornAreaType = 1;
        self.BornCarIdList.AddRange([1001, 1012]);
        _match.Common.GameMode = (int)GameMode.RankTeam1v1Game;
        _match.Common.Players.AddRange([self, DeskMatch.Driver(2, 2)]);
        _match.Common.Born = new BornInfo { ConfigId = 0, AreaList = { new BornAreaInfo { Idx = 9, InAreaUids = { 2 } }, new BornAreaInfo { Idx = 10 } } };
        _match.Send();
    }

    [Fact]
    public void Own_cars_come_first_and_the_present_one_is_chosen()
    {
        GameSelectCarPanel panel = Open<GameSelectCarPanel>();
        UISelectCarItem[] cards = [.. panel.Cards];
        Assert.Equal([1012, 1001], cards.Take(2).Select(static card => card.config!.Id));
        Assert.Equal(cards.Skip(2).Select(static card => card.config!.Id).OrderDescending(), cards.Skip(2).Select(static card => card.config!.Id));
        Assert.All(cards, static card => Assert.Equal(1, card.config!.CarLevel));
        Assert.Equal([true, true], cards.Take(2).Select(static card => card.toggle.IsInteractable));
        Assert.DoesNotContain(cards.Skip(2), static card => card.toggle.IsInteractable);
        Assert.True(cards[1].toggle.IsOn);
        Assert.Equal("Kothban Scout", panel.TextSelectedCarName.Value);
    }

    /// <summary>Of many cars some stand beside the picture, where their numbers are not seen and not heard.</summary>
    [Fact]
    public void Arrow_keys_choose_among_the_own_cars()
    {
        UISelectCarItem[] cards = [.. Open<GameSelectCarPanel>().Cards];
        FrameLoop.RunUntil(static () => false, 40);
        List<int> chosen = [];
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Left, Key.Left, Key.Right, Key.Right])
        {
            Input.Feed.Press(key);
            FrameLoop.RunUntil(static () => false, 3);
            Input.Feed.Release(key);
            FrameLoop.RunUntil(static () => false, 3);
            chosen.Add(Array.FindIndex(cards, static card => card.toggle.IsOn));
        }

        Assert.Equal([0, 0, 1, 1], chosen);
    }

    [Fact]
    public void Only_cells_of_the_own_side_can_be_chosen_and_the_server_tells_who_is_where()
    {
        GameSelectBornPanel panel = Open<GameSelectBornPanel>();
        MapPointItem[] cells = [.. panel.Cells];
        Assert.Equal(36, cells.Length);
        Assert.Equal([9, 10, 11, 15, 16, 17, 21, 22, 23], cells.Where(static cell => cell.toggle.IsInteractable).Select(static cell => cell.index));
        Assert.True(cells[9].u_ComImgOtherPlayer.SceneObject.ActiveSelf);

        // Cells count from the south-west corner, as the tables do.
        Assert.True(cells[6].OwnerRectTransform.Position.Y > cells[0].OwnerRectTransform.Position.Y);
        _match.Common.Born.AreaList[0].InAreaUids.Add(DeskMatch.Self);
        _match.Send();
        _match.Announce();
        Assert.True(cells[9].toggle.IsOn);
        Assert.Equal("2", cells[9].u_ComTxtInfo.Value);
        _match.Common.Born.AreaList[0].InAreaUids.Remove(DeskMatch.Self);
        _match.Common.Born.AreaList[1].InAreaUids.Add(DeskMatch.Self);
        _match.Send();
        _match.Announce();
        Assert.Equal([10], cells.Where(static cell => cell.toggle.IsOn).Select(static cell => cell.index));
    }

    [Fact]
    public void The_car_chosen_in_the_garage_is_marked()
    {
        _match.Data.PlayerDatas[DeskMatch.Self].UserInfo = new UserInfo { UserBaseInfo = new UserBaseInfo { DisplayedCar = 1012 } };
        Assert.True(Open<GameSelectCarPanel>().Cards[0].toggle.IsOn);
    }

    /// <summary>In a team the server's word is all that the map keeps.</summary>
    [Fact]
    public void Arrow_keys_go_on_from_the_place_that_the_server_lists()
    {
        _match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        _match.Common.Born = new BornInfo { ConfigId = 7, AreaList = { new BornAreaInfo { Idx = 15, InAreaUids = { DeskMatch.Self } } } };
        _match.Send();
        _match.Common.Players[0].Index = 2;
        _match.Send();
        GameSelectBornPanel panel = Open<GameSelectBornPanel>();
        Assert.Equal(panel.TsfTeammateMark2.GetComponent<Image>()!.Sprite, panel.OwnSign.Sprite);

        // The cars lie before the map: as long as they do, the arrows are not the map's.
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.ActiveSelf<GameSelectCarPanel>()));
        PanelMgr.Inst.ClosePanel<GameSelectCarPanel>();
        FrameLoop.RunUntil(static () => false, 40);
        Input.Feed.Press(Key.Up);
        FrameLoop.RunFrame(0.02);
        Assert.Equal([21], panel.Cells.Where(static cell => cell.toggle.IsOn).Select(static cell => cell.index));
    }

    [Fact]
    public void A_bought_car_that_is_too_good_for_a_beginning_says_so()
    {
        StandIn lobby = StandIn.For<IGamingPeripheralSystem>();
        lobby.Answers["IsUnlockCar"] = static car => car[0] is 1001 or 1008;
        Kernel.Inst.RegisterModule(lobby).RunAsync().Forget();
        UISelectCarItem card = Open<GameSelectCarPanel>().Cards.Single(static card => card.config!.Id == 1008);
        Assert.Equal((false, true), (card.toggle.IsInteractable, card.Reason.SceneObject.ActiveInHierarchy));
    }

    /// <summary>The server has put the car of the hall there each time.</summary>
    [Fact]
    public void Free_roam_offers_a_new_car_until_the_player_has_chosen_and_then_his_choice()
    {
        const int bought = 1008;
        const int chosen = 1012;
        int offered = bought;
        StandIn lobby = StandIn.For<IGamingPeripheralSystem>();
        lobby.Answers["IsUnlockCar"] = static _ => true;
        lobby.Answers["IsDiscountCar"] = static car =>
        {
            car[1] = -1;
            return false;
        };
        lobby.Answers["get_RoamCar"] = _ => offered;
        lobby.Answers["set_RoamCar"] = car => offered = (int)car[0]!;
        lobby.Answers["RequestCarGarageListInfo"] = static _ =>
        {
            Kernel.Event.Invoke(EventName.GarageUpdateCarList);
            Kernel.Event.Invoke(EventName.GarageDiscountInfoUpdate);
            return null;
        };
        Kernel.Inst.RegisterModule(lobby).RunAsync().Forget();
        Assert.Equal(bought, Begin());
        Kernel.Event.Invoke(EventName.CHANGE_CAR_IN_FREEROAM, chosen);
        Seconds(1);
        Assert.Equal(chosen, Begin());

        static int Begin()
        {
            GameTask<GameFreeRoamSelectCarPanel?> opened = PanelMgr.Inst.OpenPanelAsync<GameFreeRoamSelectCarPanel, int>(0);
            Assert.True(FrameLoop.RunUntil(() => opened.IsDone));
            return opened.Result!.carInfoMono.CarConfig!.Id;
        }
    }

    [Fact]
    public void A_locked_card_tells_of_it_whatever_car_it_has_shown_before()
    {
        UIFreeRoamSelectCarItem card = QaviFactory.Create<UIFreeRoamSelectCarItem>()!;
        Image[] tips = [.. Enumerable.Range(0, 2).Select(static _ => new SceneObject("Tip").AddComponent<Image>())];
        foreach (Image tip in tips)
        {
            tip.SceneObject.SetActive(false);
            card.Setup(1012, tip);
        }

        card.UpdateLockState(true);
        PointerEvent press = new();
        foreach (IPointerClick part in card.BtnLocked.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }

        Assert.Equal([false, true], tips.Select(static tip => tip.SceneObject.ActiveSelf));
        Assert.Equal((false, 1012), (card.toggle.IsInteractable, card.config!.Id));
    }

    /// <summary>He has pressed "Ready", and looks at the cars once more.</summary>
    [Fact]
    public void Who_is_asked_to_follow_has_ten_seconds_in_which_he_can_answer()
    {
        Kernel.Inst.RegisterModule(new TranslateManager()).RunAsync().Forget();
        _match.Common.GameMode = (int)GameMode.RankTeam2v2Game;
        _match.Send();
        GameSelectCarPanel cars = Open<GameSelectCarPanel>();
        GameSelectBornPanel map = Open<GameSelectBornPanel>();
        map.SetActive(false);
        Kernel.Event.Invoke(EventName.SHOW_TEAMMATE_INVITE_FOLLOW, 2);
        Seconds(12);
        string label = map.UITeammateFollowDialog.BtnAccept.SceneObject.GetComponentInChildren<Text>()!.Value;
        Assert.Contains("10", label);
        Assert.True(map.ActiveSelf);

        cars.SetActive(false);
        Seconds(3);
        Assert.Contains("7", map.UITeammateFollowDialog.BtnAccept.SceneObject.GetComponentInChildren<Text>()!.Value);
    }

    private static void Seconds(int seconds)
    {
        for (int i = 0; i < seconds * 10; i++)
        {
            FrameLoop.RunFrame(0.1);
        }
    }

    public override void Dispose()
    {
        _match.Dispose();
        base.Dispose();
    }

    private static T Open<T>() where T : BasePanel, IQaviOpen<long, Model.BornInfoModelData>, new()
    {
        GameTask<T?> opened = PanelMgr.Inst.OpenPanelAsync<T, long, Model.BornInfoModelData>(0, DataUtils.bornData!);
        Assert.True(FrameLoop.RunUntil(() => opened.IsDone));
        FrameLoop.RunFrame(0.02);
        return opened.Result!;
    }
}
