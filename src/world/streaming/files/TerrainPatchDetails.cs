using System.Numerics;
using MessagePack;
using Tovan.Engine.Maths;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>Plants that stand close together, and are seen or not seen together.</summary>
[MessagePackObject]
public sealed class TerrainPatchDetails
{
    /// <summary>From one plant to the next all over the patch, so that the first half of them is still a thin meadow.</summary>
    [Key(0)] public Matrix4[]? LocalToWorldMtxs { get; set; }

    [Key(1)] public Vector3 AABBCenter { get; set; }

    [Key(2)] public Vector3 AABBExtents { get; set; }

    [Key(3)] public int IdInScene { get; set; }
}
