using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Who is out watches his team, which may buy him back; the result comes when nobody of it is left.</summary>
public sealed class SelfPlayerView : GamePlay.SelfPlayerView
{
    private const double SecondsOfDuelEnd = 3;

    public override async GameTask OnPlayerOut()
    {
        CancellationToken token = DestroyToken;
        await base.OnPlayerOut();
        if (IsAlive())
        {
            return;
        }

        Kernel.Inst.UI?.ClosePanel(PanelName.GameShopPanel);
        if (Data().DuelTeam() != 0)
        {
            await GameTask.Delay(SecondsOfDuelEnd, token);
        }

        if (CarManager.Instance is { } cars)
        {
            await cars.SwitchViewWhenOut(token);
        }

        if (IsAlive())
        {
            return;
        }

        if (IsTeamLeft())
        {
            Kernel.Event.Invoke(EventName.SWITCH_TO_WATCH_MODE);

            // The end of a watched mate brings the result. Computer drivers are not watched.
            await GameTask.While(() => !IsAlive() && (IsTeamLeft() || IsWatching()), token);
            if (IsAlive())
            {
                return;
            }

            await GameTask.Delay(SecondsOfDuelEnd, token);
        }

        PlayManager.Ins?.ShowPlace();
    }

    public override void OnPlayerReborn()
    {
        base.OnPlayerReborn();
        PlayManager.Ins?.Revive();
    }

    private static bool IsTeamLeft() => PlayManager.Ins?.IsMyTeamSomeoneAlive() == true;

    private static bool IsWatching() => CarManager.Instance?.WatchCar is not null;
}
