using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Who is out watches his team, which may buy him back; the result comes when nobody of it is left.</summary>
public sealed class SelfPlayerView : GamePlay.SelfPlayerView
{
    public override async GameTask OnPlayerOut()
    {
        CancellationToken token = DestroyToken;
        await base.OnPlayerOut();
        if (IsAlive())
        {
            return;
        }

        await LookOn(token);
    }

    public override void OnPlayerReborn()
    {
        base.OnPlayerReborn();
        PlayManager.Ins?.Revive();
    }

    /// <summary>His team drives on, for him as well.</summary>
    protected override async GameTask LookOn(CancellationToken token)
    {
        if (IsTeamLeft())
        {
            Kernel.Event.Invoke(EventName.SWITCH_TO_WATCH_MODE);
            await GameTask.While(() => !IsAlive() && IsTeamLeft(), token);
            if (IsAlive())
            {
                return;
            }

            // The last of them may have gone out before his eyes.
            await UntilTold(DataUtils.CurPlayerData ?? Data(), token);
            if (CarManager.Instance is { } cars)
            {
                await cars.Watching.SwitchViewWhenOut(token);
            }
        }

        await base.LookOn(token);
    }

    private static bool IsTeamLeft() => PlayManager.Ins?.IsMyTeamSomeoneAlive() == true;
}
