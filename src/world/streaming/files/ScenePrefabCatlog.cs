using MessagePack;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>All templates of a map.</summary>
[MessagePackObject]
public sealed class ScenePrefabCatlog
{
    [Key(0)] public string? SceneName { get; set; }

    [Key(1)] public List<ScenePrefabRecord?>? Records { get; set; }
}
