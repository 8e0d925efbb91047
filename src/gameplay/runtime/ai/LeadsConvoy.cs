using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Others of free roam follow the computer driver.</summary>
public sealed class LeadsConvoy : ConditionTask
{
    protected override bool Check() => Blackboard.Get<int>("AiId") is var self && DataUtils.followData?.TeamOf(self)?.LeaderUid == self;
}
