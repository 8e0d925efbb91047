using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.AI;

public static class AIUtil
{
    private const float UsualSpeed = 80;

    // A point of a way stays when it is so many metres, or degrees, away from what the way would be without it.
    private const float LongStep = 20;
    private const float SharpTurn = 2;

    /// <summary>km/h, as the tree has it.</summary>
    public static float GetVehicleSpeed(Blackboard blackboard, EVehicleSpeedMode mode) =>
        Enum.IsDefined(mode) ? blackboard.Get<float>($"{mode}SpeedKmh") : UsualSpeed;

    /// <summary>The same way with fewer points.</summary>
    /// <param name="rawPath">Two points at least.</param>
    public static List<Vector3> OptimizePath(IReadOnlyList<Vector3> rawPath)
    {
        // From the goal backwards: the points next to it matter most.
        List<Vector3> path = [rawPath[^1], rawPath[^2]];
        Vector3 direction = Vectors.Flat(path[0] - path[1]);
        for (int i = rawPath.Count - 3; i >= 0; i--)
        {
            Vector3 step = Vectors.Flat(path[^1] - rawPath[i]);
            if (step.Length() > LongStep || Vectors.Angle(direction, step) > SharpTurn)
            {
                path.Add(rawPath[i]);
                direction = step;
            }
            else
            {
                path[^1] = rawPath[i];
                direction = path[^2] - path[^1];
            }
        }

        path.Reverse();
        return path;
    }
}
