using System.Numerics;
using Tovan.Engine;

namespace Tovan.WorldStreamer;

/// <summary>One thing of a zone: which template, and where it stands below the zone's root.</summary>
internal readonly record struct PlacedObject(string Location, Vector3 Position, Quaternion Rotation, Vector3 Scale, int IdInScene)
{
    public void Place(SceneObject instance, Transform root)
    {
        Transform at = instance.Transform;
        at.SetParent(root, keepWorldPose: false);
        at.SetLocalPose(Position, Rotation);
        at.LocalScale = Scale;
    }
}
