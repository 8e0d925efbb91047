using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.LocalServer;
using Tovan.Vantorra.GamingPeripheralSystem.Utils;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>What the hall shows one after the other, and how it leads to a button.</summary>
public sealed class HallEventTests : LobbyWorld
{
    [Fact]
    public void The_guide_waits_for_a_button_and_gives_up_where_there_is_none()
    {
        EnterHall();
        GameTask<bool> vain = GuideUtils.EnforceClickBtn(new EnforceClickBtnParam("HallPanel:NoButton"), limitTime: 0.2f);
        WaitUntil(() => vain.IsDone, "its end");
        Assert.False(vain.GetAwaiter().GetResult());

        GameTask<bool> pressed = GuideUtils.EnforceClickBtn(new EnforceClickBtnParam("HallPanel:BtnMode"), limitTime: 5, tipText: "Here!");
        Frames(40);
        Assert.False(pressed.IsDone);
        Press(PanelName.HallPanel, "BtnMode");
        WaitUntil(() => pressed.IsDone && IsOpen(PanelName.SelectModePanel), "what the button does");
        Assert.True(pressed.GetAwaiter().GetResult());
    }

    [Fact]
    public void Whoever_looks_into_the_garage_first_is_shown_his_new_rank_afterwards()
    {
        EnterHall();
        Lobby.LeaveHall();
        lock (Servers.World.Gate)
        {
            Servers.World.Accounts.Get(Profile.UserBaseInfo!.Uid).RankingChange = new RankingChangeInfo { Score = 70, Level = Profile.UserRankingInfo!.Level, AddCoin = 10 };
        }

        Lobby.EnterState(nameof(HallModule), EnterHallSource.InGame, new Dictionary<string, string> { [GameToHallParamKey.GameMode] = nameof(GameMode.RankTeam1v1Game) });
        Lobby.EnterState<CarGarageModule>();
        WaitUntil(static () => IsOpen(PanelName.GaragePanel), "the garage");
        Lobby.EnterState<HallModule>();
        WaitUntil(static () => IsOpen(PanelName.RiseupPanel), "the new rank");
    }

    /// <summary>Its team drives on when the player is in the hall already.</summary>
    [Fact]
    public void What_a_match_was_worth_is_shown_when_it_is_known()
    {
        EnterHall();
        Lobby.LeaveHall();
        Lobby.EnterState(nameof(HallModule), EnterHallSource.InGame, new Dictionary<string, string> { [GameToHallParamKey.GameMode] = nameof(GameMode.RankTeam2v2Game) });
        WaitUntil(static () => IsOpen(PanelName.HallPanel), "the hall");
        Frames(100);
        Assert.False(IsOpen(PanelName.RiseupPanel));
        lock (Servers.World.Gate)
        {
            var account = Servers.World.Accounts.Get(Profile.UserBaseInfo!.Uid);
            account.RankingChange = new RankingChangeInfo { Score = 1260, Level = Profile.UserRankingInfo!.Level, AddCoin = 10 };
            GarageArea.TellCoins(Servers.World, account);
        }

        WaitUntil(static () => IsOpen(PanelName.RiseupPanel), "the new rank");
    }

    [Fact]
    public void The_film_of_the_car_for_seven_days_is_seen()
    {
        EnterHall();
        lock (Servers.World.Gate)
        {
            Servers.World.Accounts.Get(Profile.UserBaseInfo!.Uid).SignIns = 6;
        }

        bool isKnown = false;
        Lobby.GetModule<ActivityModule>()!.ReqSignActivity(() => isKnown = true, false);
        WaitUntil(() => isKnown, "the calendar");
        Kernel.Inst.UI!.OpenPanel(PanelName.SignPanel);
        WaitUntil(static () => IsOpen(PanelName.SignPanel) && Collect() is { CanInteract: true }, "the seventh day");
        Press(Collect()!);
        WaitUntil(static () => IsOpen(PanelName.CarNewTimeShowPanel) && !IsOpen(PanelName.SignPanel), "the film");

        static Button? Collect() => Part<RectTransform>(PanelName.SignPanel, "Signs").SceneObject.GetComponentsInChildren<Button>().FirstOrDefault(static button => button.SceneObject.Name == "BtnCollect");
    }

    /// <summary>The room went with the line; another one is made for him there.</summary>
    [Fact]
    public void Whose_room_is_gone_stays_in_the_garage()
    {
        EnterHall();
        IGamePlay play = Kernel.Inst.GetModule<IGamePlay>()!;
        int rid = play.RoomInfo!.Rid;
        Lobby.EnterState<CarGarageModule>();
        WaitUntil(static () => IsOpen(PanelName.GaragePanel), "the garage");
        lock (Servers.World.Gate)
        {
            Servers.World.Rooms.Remove(rid);
        }

        RoomRules.Connection!.RequestGetGameState();
        WaitUntil(() => play.RoomInfo is { } room && room.Rid != rid, "another room");
        Assert.True(IsOpen(PanelName.GaragePanel));
    }
}
