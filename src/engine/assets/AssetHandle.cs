/*
 * Ties one request for an asset to the use count that keeps it loaded. Finish, called at once or
 * from a queue, loads through the store, adds a use and completes the task that awaiters wait for.
 * Release gives that use back once. The Instantiate methods copy the loaded scene object and
 * return null if there is none.
 */
using System.Numerics;

namespace Tovan.Engine;

/// <summary>One user's hold on an asset. The asset may go once every handle is released.</summary>
public sealed class AssetHandle
{
    private readonly GameTask _end = new();
    private readonly AssetStore _store;
    private bool _isReleased;

    internal AssetHandle(AssetStore store, Type type, string location)
    {
        _store = store;
        AssetInfo = new AssetInfo(location, location, type);
    }

    public AssetInfo AssetInfo { get; }

    /// <summary>Null until the load is done, and when there is no such asset.</summary>
    public EngineObject? AssetObject { get; private set; }

    public bool IsDone => _end.IsDone;

    public float Progress => IsDone ? 1 : 0;

    public GameTask End => _end;

    public GameTaskAwaiter GetAwaiter() => _end.GetAwaiter();

    public void Release()
    {
        // A second release must not take away a use that belongs to another handle.
        if (!_isReleased)
        {
            _isReleased = true;
            _store.DropUse(AssetObject);
        }
    }

    public SceneObject? InstantiateSync() => Original is { } original ? SceneObject.Instantiate(original) : null;

    public SceneObject? InstantiateSync(Transform? parent, bool keepWorldPose) =>
        Original is { } original ? SceneObject.Instantiate(original, parent, keepWorldPose) : null;

    public SceneObject? InstantiateSync(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        Original is { } original ? SceneObject.Instantiate(original, position, rotation, parent) : null;

    /// <summary>The instance stands there in a later frame.</summary>
    public GameTask<SceneObject?> InstantiateAsync() => Later(InstantiateSync);

    public GameTask<SceneObject?> InstantiateAsync(Transform? parent, bool keepWorldPose) => Later(() => InstantiateSync(parent, keepWorldPose));

    public GameTask<SceneObject?> InstantiateAsync(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        Later(() => InstantiateSync(position, rotation, parent));

    internal void Finish()
    {
        // If released before its turn, nothing is loaded and no use is counted, matching the
        // release that had no asset to drop. The task still completes, or awaiters would hang.
        if (!_isReleased)
        {
            AssetObject = _store.Load(AssetInfo.AssetType, AssetInfo.AssetPath);
            _store.AddUse(AssetObject);
        }

        _end.Complete();
    }

    /// <summary>
    /// A template stands for its root; any other kind of asset cannot be instantiated and gives
    /// null.
    /// </summary>
    private SceneObject? Original => AssetObject is Template template ? template.Root : AssetObject as SceneObject;

    private async GameTask<SceneObject?> Later(Func<SceneObject?> instantiate)
    {
        // Waits a frame even if the asset is loaded already. The original is read only after the
        // load ends, so calling this early is fine.
        await GameTask.NextFrame();
        await _end;
        return instantiate();
    }
}
