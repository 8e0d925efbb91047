using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Asks about the storm. Trees depend on what it answers, not on its name.</summary>
public sealed class IsInSafeArea : ConditionTask
{
    /// <summary>True asks whether the car is in the storm, false whether it is safe.</summary>
    public Parameter<bool> checkVal { get; set; } = new();

    protected override bool Check() =>
        DataUtils.circleData is { } circle && (Drivers.Distance(Agent.Transform.Position, circle.CurPos) <= circle.CurRadius) != checkVal.Value;
}
