using System.Globalization;
using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using SceneObject = Tovan.Engine.SceneObject;

namespace Tovan.WorldStreamer;

/// <summary>A zone of rocks, houses and props, listed in a scene-object file. Each that comes or goes is announced, for those who hide what is covered.</summary>
public sealed class SceneObjectsFileStreamerZone : ObjectsStreamerZone<TextAsset>
{
    public const string RootName = "SceneObject_Root_{0}_{1}";

    /// <summary>SPEED: each zone names the same few hundred templates.</summary>
    private static readonly Dictionary<(string Format, string Path), string> s_locations = [];

    protected override string RootFormat => RootName;

    private protected override (Vector3 At, List<PlacedObject> Objects) Read(TextAsset file, string assetResPathFormat)
    {
        SceneObjectBunch bunch = SceneFiles.Read<SceneObjectBunch>(file.Bytes);
        string[] locations = [.. bunch.ScenePrefabList!.Select(p => LocationOf(assetResPathFormat, p!.LoadPath ?? ""))];
        return (Vector3.Zero, bunch.SceneObjectList!.ConvertAll(o => new PlacedObject(locations[o!.PrefabIndex], o.WorldPosition, o.WorldRotation, o.WorldScale, o.IdInScene)));
    }

    private static string LocationOf(string format, string path)
    {
        if (!s_locations.TryGetValue((format, path), out string? location))
        {
            s_locations[(format, path)] = location = string.Format(CultureInfo.InvariantCulture, format, path);
        }

        return location;
    }

    private protected override void OnPlaced(SceneObject instance, int idInScene) => Kernel.Event.Invoke(CoreEvent.OnSceneObjLoaded, instance, idInScene);

    private protected override void OnReturned(SceneObject instance, int idInScene, bool isDestroyed) =>
        Kernel.Event.Invoke(CoreEvent.OnSceneObjReturnToPool, instance, idInScene, isDestroyed);
}
