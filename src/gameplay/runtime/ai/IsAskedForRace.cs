using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Somebody in free roam waits for his yes.</summary>
public sealed class IsAskedForRace : ConditionTask
{
    protected override bool Check() => DataUtils.IsInDealingPKInvitation(Blackboard.Get<int>("AiId"));
}
