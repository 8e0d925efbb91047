using System.Numerics;
using Tovan.Engine.Behaviour;

namespace Tovan.Vantorra.GamePlay.AI;

public sealed class CheckTargetDistance : ConditionTask
{
    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    /// <summary>Metres, height included.</summary>
    public Parameter<float> distanceM { get; set; } = new();

    public Comparison compareMethod { get; set; }

    protected override bool Check() =>
        Drivers.Find(curTargetPlayer.Value) is { } target && compareMethod.Holds(Vector3.Distance(Agent.Transform.Position, target.Pos()), distanceM.Value);
}
