using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>The target is still in the match.</summary>
public sealed class HasValidTarget : ConditionTask
{
    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    protected override bool Check() =>
        curTargetPlayer.Value > 0 && DataUtils.GetPlayer(curTargetPlayer.Value) is { } player && player.AliveState != (int)AliveState.AliveStateEliminated;
}
