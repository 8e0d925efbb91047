using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>He leaves the human to others for a while: nobody wants the same rival all the time.</summary>
public sealed class HasJustRaced : ConditionTask
{
    protected override bool Check() => Agent.GetComponentInParent<PursuitAICarControl>() is { HasJustRaced: true };
}
