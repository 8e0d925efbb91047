using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>The six planes around what a camera sees, in an array that the caller keeps.</summary>
public static class GeometryUtilityHelper
{
    public static void ExtractPlanes(Plane[] planes, Camera camera) => ExtractPlanes(planes, camera.ViewProjection);

    /// <summary>Left, right, bottom, top, near, far.</summary>
    public static void ExtractPlanes(Plane[] planes, Matrix4x4 worldToProjectionMatrix)
    {
        Frustum frustum = Frustum.FromViewProjection(worldToProjectionMatrix);
        (planes[0], planes[1], planes[2], planes[3], planes[4], planes[5]) = (frustum.Left, frustum.Right, frustum.Bottom, frustum.Top, frustum.Near, frustum.Far);
    }
}
