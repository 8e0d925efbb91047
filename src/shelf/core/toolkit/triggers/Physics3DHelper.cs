using System.Numerics;
using Tovan.Engine.Physics;

namespace SceneToolkit;

/// <summary>Tests places against colliders without asking the physics.</summary>
public static class Physics3DHelper
{
    /// <summary>Whether a point of the world lies in the box. The box counts as centred on its object, whatever its own offset.</summary>
    public static bool Contains(BoxCollider box, Vector3 point)
    {
        Vector3 local = Vector3.Abs(box.Transform.InverseTransformPoint(point));
        Vector3 half = box.Size / 2;
        return local.X <= half.X && local.Y <= half.Y && local.Z <= half.Z;
    }
}
