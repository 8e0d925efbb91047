using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Others may still race, he does not: he has been at the goal, or the last race is over.</summary>
public sealed class HasArrived : ConditionTask
{
    protected override bool Check()
    {
        int self = Blackboard.Get<int>("AiId");
        return DataUtils.GetPlayer(self) is { FinalIndividualRank.Value: > 0 }
            || (PlayManager.Ins?.GetPKMatchInfoModelData(self) is { isOver: false } duel && duel.GetPlayerComplete(self));
    }
}
