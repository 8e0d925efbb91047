using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Stands where he is until there is something else to do.</summary>
public sealed class PursuitWait : ActionTask
{
    protected override void OnStart() => Agent.GetComponentInParent<PursuitAICarControl>()?.Park();
}
