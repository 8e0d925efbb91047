/*
 * StartFly makes the coin a child of the car, puts it at a random place around it and sends it
 * along a curve computed beforehand. Everything is in the car's local space, so the flight follows
 * a moving car. Face turns the coin towards the end at each step, and the object is destroyed on
 * arrival.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A coin that flies into the car in an arc, from somewhere around it.</summary>
public sealed class CarCoinFly : Component
{
    private const float FlightSeconds = 2;
    private const int Points = 10;

    private static readonly Vector3 s_end = new(0, 0.5f, 0);

    public CarController? carController;

    /// <summary>Seconds.</summary>
    public float delay;

    public void StartFly()
    {
        if (!carController)
        {
            return;
        }

        Transform.SetParent(carController.Transform);
        Vector3 away = Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(0, Random.Shared.Next(360), 0));
        // Next leaves out its upper bound, so the distance is 10 to 14 whole units.
        Vector3 start = (away * Random.Shared.Next(10, 15)) + s_end;
        Transform.SetLocalPose(start, Quaternion.Identity);
        Face();
        // Cleared after the jump, or the trails would stretch from the old place to the start.
        foreach (TrailRenderer trail in SceneObject.GetComponentsInChildren<TrailRenderer>(includeInactive: true))
        {
            trail.Clear();
        }

        Vector3 top = ((start + s_end) / 2) + new Vector3(0, RandomSource.Shared.Range(5, 7.5f), 0);
        Vector3[] path = new Vector3[Points];
        for (int i = 0; i < Points; i++)
        {
            // Runs from 0.1 to 1, so the path's last point is exactly s_end.
            float t = (i + 1f) / Points;
            path[i] = Vector3.Lerp(Vector3.Lerp(start, top, t), Vector3.Lerp(top, s_end, t), t);
        }

        Transform.TweenLocalPath(path, FlightSeconds).After(delay).OnStep(Face).OnEnd(() => Destroy(SceneObject));
    }

    private void Face()
    {
        Vector3 way = s_end - Transform.LocalPosition;
        // At the end itself there is no direction left, so the last rotation stays.
        if (way.Length() > Vectors.Shortest)
        {
            Transform.LocalRotation = Rotations.LookRotation(way);
        }
    }
}
