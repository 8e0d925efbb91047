namespace Tovan.Engine;

/// <summary>Named access to the content: loads, raw files, scenes, tags. It never throws for what is missing.</summary>
public sealed class AssetPackage
{
    private readonly AssetStore _store;

    internal AssetPackage(string name, AssetStore store)
    {
        Name = name;
        _store = store;
    }

    /// <summary>A package over a folder of its own.</summary>
    public AssetPackage(string name, string folder)
        : this(name, new AssetStore(folder))
    {
    }

    public string Name { get; }

    public string Version => _store.Version;

    /// <summary>Null as long as nobody looks for updates.</summary>
    public PackageUpdater? Updater { get; internal set; }

    internal AssetStore Store => _store;

    public bool CheckLocationValid(string location) => _store.Exists(location);

    public AssetInfo[] GetAssetInfos(string tag) => _store.InfosByTag(tag);

    public AssetHandle LoadAssetSync(string location, Type type)
    {
        AssetHandle handle = new(_store, type, location);
        handle.Finish();
        return handle;
    }

    /// <summary>Done in a later frame, loaded or not. Higher priorities go first.</summary>
    public AssetHandle LoadAssetAsync(string location, Type type, uint priority = 0)
    {
        AssetHandle handle = new(_store, type, location);
        AssetQueue.Add(handle.Finish, priority);
        return handle;
    }

    public RawFileHandle LoadRawFileSync(string location)
    {
        RawFileHandle handle = new(_store, location);
        handle.Finish();
        return handle;
    }

    public RawFileHandle LoadRawFileAsync(string location, uint priority = 0)
    {
        RawFileHandle handle = new(_store, location);
        AssetQueue.Add(handle.Finish, priority);
        return handle;
    }

    /// <param name="suspendLoad">Holds the scene back at 0.9 until <see cref="SceneLoad.AllowActivation"/> is set.</param>
    public SceneLoad LoadSceneAsync(string location, SceneLoadMode mode = SceneLoadMode.Single, bool suspendLoad = false) =>
        Scenes.Load(location, mode, !suspendLoad);

    /// <summary>Lets go of one asset if no handle holds it.</summary>
    public void TryUnloadUnusedAsset(AssetInfo info) => _store.Unload(info);

    public void UnloadUnusedAssets() => _store.Unload(null);

    /// <summary>Lets go of everything, whoever loaded it.</summary>
    public void ForceUnloadAllAssets() => _store.UnloadAll();
}
