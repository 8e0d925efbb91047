using System.Numerics;
using MessagePack;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>One thing of a zone. All in metres of the world.</summary>
[MessagePackObject]
public sealed class SceneObject
{
    [Key(0)] public Vector3 WorldPosition { get; set; }

    [Key(1)] public Quaternion WorldRotation { get; set; }

    [Key(2)] public Vector3 WorldScale { get; set; }

    [Key(3)] public Vector3 AABBCenter { get; set; }

    /// <summary>Half the sides of the box around it.</summary>
    [Key(4)] public Vector3 AABBExtents { get; set; }

    /// <summary>In the zone's list of templates.</summary>
    [Key(5)] public int PrefabIndex { get; set; }

    /// <summary>Its number in the whole map.</summary>
    [Key(6)] public int IdInScene { get; set; }
}
