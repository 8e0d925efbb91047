/*
 * Picks a goal at a right angle to the line towards the player, on the side away from his
 * velocity, and keeps it inside the world's bounds.
 */
using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay.AI;

namespace Vantorra.AI;

/// <summary>Gets out of a player's way: aside, where he is not heading.</summary>
public sealed class GenAvoidanceDest : ChooseTask
{
    // Metres: beyond lies the world's edge.
    private static readonly Vector3 s_least = new(-5000, float.MinValue, -2500);
    private static readonly Vector3 s_most = new(1200, float.MaxValue, 3800);

    /// <summary>A uid.</summary>
    public Parameter<int> curTargetPlayer { get; set; } = new();

    public Parameter<float> avoidanceDistanceM { get; set; } = new(1000);

    protected override bool Choose()
    {
        if (Drivers.Find(curTargetPlayer.Value) is not { } target || target.Car() is not { } car)
        {
            return false;
        }

        Vector3 way = target.Pos() - Here;
        Vector3 speed = car.Velocity;
        // Sign of a flat cross product. With the player 10 m off along +Z and moving at 5 along +X
        // it is 0 - 50, so side is -1 and aside becomes -X, against his motion.
        float side = (speed.Z * way.X) - (speed.X * way.Z) > 0 ? 1 : -1;
        Vector3 aside = Vectors.Normalise(new Vector3(way.Z, 0, -way.X)) * side;
        GoTo(Vector3.Clamp(Here + (aside * avoidanceDistanceM.Value), s_least, s_most));
        return true;
    }
}
