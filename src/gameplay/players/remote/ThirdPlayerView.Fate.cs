using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <content>New cars, defeat and return, as those see them who watch the player.</content>
public abstract partial class ThirdPlayerView
{
    public override async GameTask OnPlayerOut()
    {
        if (!IsBeingWatched())
        {
            Kernel.Event.Invoke(GameplayEvent.OTHER_PLAYER_OUT, Data());
            DeactivateView();
            DeactivateLogic();
            return;
        }

        Fates.Current?.TellOut(Data());
        await UntilTold(Data(), DestroyToken);
        if (IsAlive())
        {
            return;
        }

        Action? next = GetCarSimulator()?.OnWatchPlayerOut;
        DeactivateView();
        DeactivateLogic();
        next?.Invoke();
    }

    public override void OnPlayerReborn()
    {
        ApplyNetTransform();
        base.OnPlayerReborn();
        if (IsInSight())
        {
            ActivateView();
        }
    }

    protected override void OnPlayerStateChange(int pre, int cur)
    {
        base.OnPlayerStateChange(pre, cur);
        ShowStanding((CharacterState)cur);
        if ((CharacterState)cur == CharacterState.CharacterStateNewCar && IsChangingCar)
        {
            ChangeLook();
        }
    }

    private void OnOnlineStateChange(int pre, int cur) => ShowStanding(Data().State);

    /// <summary>Whether he can be challenged, or is the one to beat.</summary>
    private void ShowStanding(CharacterState state)
    {
        if (!waypointPlayerID || waypointPlayerID.NameTag is not { } tag || state is CharacterState.CharacterStateFinalDuel or CharacterState.CharacterStateEliminated or CharacterState.CharacterStatePkWaitingForSettle)
        {
            return;
        }

        bool isOpponent = state == CharacterState.CharacterStatePkRunning && DataUtils.MyData is { } self && self.Team == Data().DuelTeam();
        tag.ShowOpponent(isOpponent);
        tag.ShowCanNotPK(!isOpponent && (state != CharacterState.CharacterStateIdle || !IsConnected));
    }
}
