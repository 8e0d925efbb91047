using MessagePack;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>The things of one zone.</summary>
[MessagePackObject]
public sealed class SceneObjectBunch
{
    [Key(0)] public List<ScenePrefab?>? ScenePrefabList { get; set; }

    /// <summary>In the order in which they are made.</summary>
    [Key(1)] public List<SceneObject?>? SceneObjectList { get; set; }
}
