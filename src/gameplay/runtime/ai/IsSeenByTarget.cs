using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Nobody likes to race somebody who comes from behind: the other has him before his car.</summary>
public sealed class IsSeenByTarget : ConditionTask
{
    /// <summary>Degrees to either side of the other's nose.</summary>
    private const float HalfView = 50;

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    protected override bool Check()
    {
        if (Drivers.Find(curTargetPlayer.Value)?.Transform() is not { } target)
        {
            return false;
        }

        Vector3 seen = target.InverseTransformPoint(Agent.Transform.Position);
        return MathF.Abs(MathF.Atan2(seen.X, seen.Z)) * MathEx.RadiansToDegrees < HalfView;
    }
}
