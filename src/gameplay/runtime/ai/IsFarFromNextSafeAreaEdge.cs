using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>The storm will come here, and the way to safety is long.</summary>
public sealed class IsFarFromNextSafeAreaEdge : ConditionTask
{
    /// <summary>Metres.</summary>
    public Parameter<float> safeDistance { get; set; } = new();

    protected override bool Check() =>
        DataUtils.circleData is { } circle
        && Drivers.Distance(Agent.Transform.Position, circle.AfterCenter.ToVector3()) > (float)circle.AfterRadius.Value + safeDistance.Value;
}
