using MessagePack;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>One kind of plant, wherever it grows.</summary>
[MessagePackObject]
public sealed class SceneDetails
{
    [Key(0)] public string? PrefabPath { get; set; }

    [Key(1)] public TerrainPatchDetails?[]? DetailsList { get; set; }

    [Key(2)] public int Count { get; set; }
}
