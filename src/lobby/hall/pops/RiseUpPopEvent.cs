using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>After a ranked match: what it has done to the player's rank.</summary>
public sealed class RiseUpPopEvent : HallPopEvent
{
    private const double LongestWaitSeconds = 3;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static HallModule Hall => Lobby.GetModule<HallModule>()!;

    /// <summary>The player has left before his team had its place.</summary>
    private bool _comesLater;

    /// <summary>Call it when there may be news.</summary>
    public void ShowLate()
    {
        if (_comesLater && Lobby.GetCurrentState() is HallModule)
        {
            ShowChange().Forget();
        }
    }

    /// <summary>Somebody else plays on.</summary>
    public void Forget() => _comesLater = false;

    protected override void OnExcute() => Show().Forget();

    private RiseupPanelParam? Take(FetchRankingChangeSc reply)
    {
        UserInfoModule profile = Lobby.GetModule<UserInfoModule>()!;

        // A match that broke off may have left none.
        _comesLater = reply.RankingChange is null && !Hall.LastGameInfo.IsLost;
        if (reply.RankingChange is not { } change || profile.UserRankingInfo is not { } rank)
        {
            return null;
        }

        (int level, int score) = RankBeforeMatch.Of(Kernel.Inst.Account!.Uid, rank);
        RiseupPanelParam news = new() { RankingChangeInfo = change, LastRankLevel = level, LastRankScore = score };
        rank.EfficientCount = change.EfficientVictoryRemain;
        profile.SetRankScore(change.Score);
        profile.SetRankLevel(change.Level);
        Kernel.Event.Invoke(UIEventName.UpdateUserInfo);

        // Whoever came back into the match has the account as it was after the payment: adding the coins here would count them twice.
        profile.FetchSelfFullInfo(null);
        return news;
    }

    private async GameTask Show()
    {
        try
        {
            if (EventParam == Const.FromGame && Hall.LastGameInfo.GameMode.IsRanking())
            {
                await ShowChange();
            }
        }
        finally
        {
            Complete(true);
        }
    }

    private async GameTask ShowChange()
    {
        // Nothing else is pressed meanwhile.
        Kernel.Inst.UI!.OpenPanel(PanelName.HallMaskPanel);
        RiseupPanelParam? news = null;
        bool isOver = false;
        Hall.FetchRankingChange(reply =>
        {
            // What comes too late counts all the same, but is not shown any more.
            RiseupPanelParam? change = Take(reply);
            news = isOver ? null : change;
            isOver = true;
        });
        double end = Clock.UnscaledTime + LongestWaitSeconds;
        await GameTask.Until(() => isOver || Clock.UnscaledTime > end);
        isOver = true;
        Kernel.Inst.UI!.ClosePanel(PanelName.HallMaskPanel);
        if (news is not null && Lobby.GetCurrentState() is HallModule)
        {
            Kernel.Inst.UI.OpenPanel(PanelName.RiseupPanel, news);
            await PanelWaits.UntilClosed(PanelName.RiseupPanel);
        }
    }
}
