/*
 * Compares the car levels of the target and of the driver, whose uid is the blackboard's "AiId";
 * equal levels or a missing player give false.
 */
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>The target has the better car.</summary>
public sealed class WeakerThanTarget : ConditionTask
{
    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    protected override bool Check() =>
        DataUtils.GetPlayer(curTargetPlayer.Value) is { } target && DataUtils.GetPlayer(Blackboard.Get<int>("AiId")) is { } self && self.CarLevel < target.CarLevel;
}
