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

    protected override string RootFormat => RootName;

    private protected override (Vector3 At, List<PlacedObject> Objects) Read(TextAsset file, string assetResPathFormat)
    {
        SceneObjectBunch bunch = SceneFiles.Read<SceneObjectBunch>(file.Bytes);
        string[] locations = [.. bunch.ScenePrefabList!.Select(p => string.Format(CultureInfo.InvariantCulture, assetResPathFormat, p!.LoadPath))];
        return (Vector3.Zero, bunch.SceneObjectList!.ConvertAll(o => new PlacedObject(locations[o!.PrefabIndex], o.WorldPosition, o.WorldRotation, o.WorldScale, o.IdInScene)));
    }

    private protected override void OnPlaced(SceneObject instance, int idInScene) => Kernel.Event.Invoke(CoreEvent.OnSceneObjLoaded, instance, idInScene);

    private protected override void OnReturned(SceneObject instance, int idInScene, bool isDestroyed) =>
        Kernel.Event.Invoke(CoreEvent.OnSceneObjReturnToPool, instance, idInScene, isDestroyed);
}
