using Tovan.Engine.Behaviour;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Whether the computer driver is near enough to challenge his target.</summary>
public sealed class IsTargetInPKRange : ConditionTask
{
    public Parameter<bool> checkVal { get; set; } = new();

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    protected override bool Check()
    {
        // The match tells the range in millimetres.
        bool isInRange = Drivers.Find(curTargetPlayer.Value) is { } target
            && Drivers.Distance(Agent.Transform.Position, target.Pos()) < (DataUtils.configData?.AIPKRange.Value ?? 0) / 1000
            && !Challenges.AreParted(Agent.Transform.Position, target.Pos());
        return isInRange == checkVal.Value;
    }
}
