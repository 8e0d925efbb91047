using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Core.BVH;

/// <summary>What both hierarchies share: the frustum of a question and the test of a box against it.</summary>
public abstract class FrustumTree
{
    // How much wider than the picture a generous question looks.
    private const float GenerousNear = 0.03f;
    private const float GenerousFieldOfView = 1.2f;
    private const float GenerousStepBack = 10;

    private readonly Plane[] _cameraFrustumPlanes = new Plane[6];

    protected ReadOnlySpan<Plane> Planes => _cameraFrustumPlanes;

    /// <summary>The planes' normals point inwards.</summary>
    public static IntersectResult FrustumCulling(in Bounds aabb, ReadOnlySpan<Plane> planes)
    {
        IntersectResult result = IntersectResult.Inside;
        foreach (ref readonly Plane plane in planes)
        {
            FrustumPlaneIntersect(aabb, plane, out float s, out float r);
            if (s + r < 0)
            {
                return IntersectResult.Outside;
            }

            if (s - r < 0)
            {
                result = IntersectResult.Intersect;
            }
        }

        return result;
    }

    /// <summary>The distance of the box's centre to a plane, and how far the box reaches towards it.</summary>
    public static void FrustumPlaneIntersect(in Bounds aabb, in Plane plane, out float s, out float r)
    {
        s = Plane.DotCoordinate(plane, aabb.Centre);
        r = Vector3.Dot(Vector3.Abs(plane.Normal), aabb.Extents);
    }

    /// <summary>Takes the camera's frustum up to a distance; on request wider than the picture, so that what turns into view is there already.</summary>
    protected void LookThrough(Camera camera, float maxDistance, bool expandRange)
    {
        (float near, float far, float fieldOfView) = (camera.Near, camera.Far, camera.FieldOfView);
        camera.Far = maxDistance;
        if (expandRange)
        {
            camera.Near = GenerousNear;
            camera.FieldOfView = fieldOfView * GenerousFieldOfView;
        }

        Frustum frustum = camera.Frustum;
        (camera.Near, camera.Far, camera.FieldOfView) = (near, far, fieldOfView);
        ((ReadOnlySpan<Plane>)[frustum.Left, frustum.Right, frustum.Bottom, frustum.Top, frustum.Near, frustum.Far]).CopyTo(_cameraFrustumPlanes);
        if (!expandRange)
        {
            return;
        }

        // The eye steps back, and all planes with it.
        Vector3 step = camera.Transform.Forward * -GenerousStepBack;
        foreach (ref Plane plane in _cameraFrustumPlanes.AsSpan())
        {
            plane.D -= Vector3.Dot(plane.Normal, step);
        }
    }
}
