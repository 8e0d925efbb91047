using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>For things that are too large to be a point: they are seen when any corner of their box is.</summary>
public sealed class BoundsCullingZone : CullingZone
{
    private const int Corners = 8;

    private readonly Dictionary<int, Vector3[]> transformBoundPoints = [];

    protected override float StepBack => 10;

    /// <param name="points">The eight corners in the world.</param>
    public void UpdateBounds(int id, List<Vector3> points)
    {
        if (!transformBoundPoints.TryGetValue(id, out Vector3[]? corners))
        {
            transformBoundPoints[id] = corners = new Vector3[Corners];
        }

        points.CopyTo(0, corners, 0, Corners);
    }

    public override void Exit(int id)
    {
        base.Exit(id);
        transformBoundPoints.Remove(id);
    }

    protected override bool? IsSeen(int id, in Frustum view)
    {
        if (!transformBoundPoints.TryGetValue(id, out Vector3[]? corners))
        {
            // A car without a model has no box yet. Its place has to do, else the model would never be asked for.
            return base.IsSeen(id, view);
        }

        foreach (Vector3 corner in corners)
        {
            if (Contains(view, corner))
            {
                return true;
            }
        }

        return false;
    }
}
