using MessagePack;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>How often a map uses a template: the frequent ones get a pool.</summary>
[MessagePackObject]
public sealed class ScenePrefabRecord
{
    [Key(0)] public string? LoadPath { get; set; }

    [Key(1)] public int Count { get; set; }

    /// <summary>Cars break it.</summary>
    [Key(2)] public bool Destructible { get; set; }
}
