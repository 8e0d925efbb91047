using MessagePack;
using MessagePack.Formatters;

namespace Tovan.SceneObjectSystem.Proto;

/// <summary>A template that things of a zone use.</summary>
[MessagePackObject]
public sealed class ScenePrefab
{
    /// <summary>Below the root that the zone's kind of things has.</summary>
    [Key(0), MessagePackFormatter(typeof(StringInterningFormatter))] public string? LoadPath { get; set; }
}
