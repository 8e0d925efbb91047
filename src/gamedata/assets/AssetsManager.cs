using System.Collections;
using System.Numerics;
using System.Runtime.CompilerServices;
using Tovan.Core;
using Tovan.Core.Pool;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>Loads the content for all modules. However often an asset is loaded, one release frees it.</summary>
/// <remarks>A location without an asset gives null, and the log names it once.</remarks>
[ModuleOrder(0)]
public sealed class AssetsManager : BaseModule, IAssetsManager
{
    private readonly Dictionary<EngineObject, AssetHandle> _cachedAssetHandles = [];
    private readonly Dictionary<int, EngineObject> _assetHandleHashes = [];
    private readonly HashSet<(string Location, Type Type)> _cachedAssets = [];

    /// <summary>Oldest first; clearing goes from the newest back.</summary>
    private readonly List<AssetHandle> _cachedAssetHandlesList = [];

    private AssetPackage? _defaultPackage;
    private string? _defaultPackageName;
    private string? _currentLoadingScene;

    public string? DefaultPackageName => _defaultPackageName;

    private AssetPackage Package => _defaultPackage ?? throw new InvalidOperationException("There is no asset package yet.");

    public override string GetModuleName() => ModuleNameConst.AssetsModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IAssetsManager, AssetsManager>(this);

    public T? Load<T>(string location) where T : EngineObject => Load(location, typeof(T)) as T;

    public EngineObject? Load(string location, Type type) => Record(Package.LoadAssetSync(location, type), location, type);

    public async GameTask<T?> LoadAsync<T>(string location) where T : EngineObject => await LoadAsync(location, typeof(T)) as T;

    public async GameTask<EngineObject?> LoadAsync(string location, Type type)
    {
        AssetHandle handle = Package.LoadAssetAsync(location, type);
        await handle;
        return Record(handle, location, type);
    }

    public void LoadAsyncWithCallback<T>(string location, Action<T?>? callback) where T : EngineObject
    {
        Run().Forget();

        async GameTask Run()
        {
            AssetHandle handle = Package.LoadAssetAsync(location, typeof(T));
            await handle;
            TellAndRecord(handle, location, callback);
        }
    }

    public IEnumerator CorLoadWithCallback<T>(string location, Action<T?>? callback) where T : EngineObject
    {
        AssetHandle handle = Package.LoadAssetAsync(location, typeof(T));
        while (!handle.IsDone)
        {
            yield return null;
        }

        TellAndRecord(handle, location, callback);
    }

    public void LoadAssetsAsyncWithCallback<T>(string[] locations, Action<Dictionary<string, T?>>? callback) where T : EngineObject
    {
        Run().Forget();

        async GameTask Run()
        {
            (string Location, AssetHandle Handle)[] loads =
                [.. locations.Where(static l => l is not null).Distinct().Select(l => (l, Package.LoadAssetAsync(l, typeof(T))))];
            await GameTask.WhenAll(Array.ConvertAll(loads, static load => load.Handle.End));
            Dictionary<string, T?> result = [];
            foreach ((string location, AssetHandle handle) in loads)
            {
                result[location] = Record(handle, location, typeof(T)) as T;
            }

            callback?.Invoke(result);
        }
    }

    public void LoadSceneAsync(string location, SceneLoadMode loadSceneMode, Action<float>? progress = null) =>
        Follow(Package.LoadSceneAsync(location, loadSceneMode), progress).Forget();

    public void LoadSceneAsyncWithCallback(string location, SceneLoadMode loadSceneMode, Action<string>? callback = null, Action<float>? progress = null)
    {
        bool isSingle = loadSceneMode == SceneLoadMode.Single;
        if (isSingle && _currentLoadingScene == location)
        {
            return;
        }

        if (Scenes.Active.Name == location)
        {
            callback?.Invoke(location);
            return;
        }

        Run().Forget();

        async GameTask Run()
        {
            _currentLoadingScene = isSingle ? location : _currentLoadingScene;
            SceneLoad load = Package.LoadSceneAsync(location, loadSceneMode);
            try
            {
                await Follow(load, progress);
            }
            finally
            {
                // A later single load has taken the place if another name stands here.
                if (isSingle && _currentLoadingScene == location)
                {
                    _currentLoadingScene = null;
                }
            }

            // Without a scene the engine has logged the reason, and there is no name to tell.
            if (load.Scene is { } scene)
            {
                callback?.Invoke(scene.Name);
            }
        }
    }

    public byte[]? LoadRawFile(string location) => Read(Package.LoadRawFileSync(location), static file => file.GetRawFileData());

    public string? LoadRawFileText(string location) => Read(Package.LoadRawFileSync(location), static file => file.GetRawFileText());

    public async GameTask<byte[]?> LoadRawFileAsync(string location)
    {
        RawFileHandle handle = Package.LoadRawFileAsync(location);
        await handle;
        return Read(handle, static file => file.GetRawFileData());
    }

    public void LoadRawFileAsyncWithCallback(string location, Action<byte[]?>? callback) => Tell(LoadRawFileAsync(location), callback).Forget();

    public async GameTask<string?> LoadRawFileTextAsync(string location)
    {
        RawFileHandle handle = Package.LoadRawFileAsync(location);
        await handle;
        return Read(handle, static file => file.GetRawFileText());
    }

    public void LoadRawFileTextAsyncWithCallback(string location, Action<string?>? callback) => Tell(LoadRawFileTextAsync(location), callback).Forget();

    public async GameTask<SceneObject?> InstantiateAsync(string location) =>
        await LoadTemplateAsync(location) is { } template ? await template.InstantiateAsync() : null;

    public async GameTask<SceneObject?> InstantiateAsync(string location, Transform? parent, bool worldPositionStays = false) =>
        await LoadTemplateAsync(location) is { } template ? await template.InstantiateAsync(parent, worldPositionStays) : null;

    public GameTask<SceneObject?> InstantiateAsync(string location, Vector3 position, Quaternion rotation) => InstantiateAsync(location, position, rotation, null);

    public async GameTask<SceneObject?> InstantiateAsync(string location, Vector3 position, Quaternion rotation, Transform? parent) =>
        await LoadTemplateAsync(location) is { } template ? await template.InstantiateAsync(position, rotation, parent) : null;

    public SceneObject? InstantiateSync(string location) => LoadTemplate(location)?.InstantiateSync();

    public SceneObject? InstantiateSync(string location, Transform? parent, bool worldPositionStays = false) =>
        LoadTemplate(location)?.InstantiateSync(parent, worldPositionStays);

    public SceneObject? InstantiateSync(string location, Vector3 position, Quaternion rotation) => InstantiateSync(location, position, rotation, null);

    public SceneObject? InstantiateSync(string location, Vector3 position, Quaternion rotation, Transform? parent) =>
        LoadTemplate(location)?.InstantiateSync(position, rotation, parent);

    public void ReleaseAsset(EngineObject? asset)
    {
        // A destroyed asset equals null, but its handle must still be let go.
        if (asset is not null && _cachedAssetHandles.TryGetValue(asset, out AssetHandle? handle))
        {
            Drop(asset, handle);
            _cachedAssetHandlesList.Remove(handle);
            Package.TryUnloadUnusedAsset(handle.AssetInfo);
        }
    }

    public void ReleaseAsset(int hash)
    {
        if (_assetHandleHashes.TryGetValue(hash, out EngineObject? asset))
        {
            ReleaseAsset(asset);
        }
    }

    public void ClearAssetsCache(IReadOnlyCollection<EngineObject>? keep)
    {
        HashSet<AssetHandle> kept = FastHashSetPool<AssetHandle>.Get();
        try
        {
            foreach (EngineObject asset in keep ?? [])
            {
                kept.Add(_cachedAssetHandles[asset]);
            }

            ClearAllBut(kept.Contains);
        }
        finally
        {
            FastHashSetPool<AssetHandle>.Release(kept);
        }
    }

    public void ClearAssetsCache(IReadOnlyCollection<(string Location, Type Type)>? keep) =>
        ClearAllBut(handle => keep is not null && keep.Contains((handle.AssetInfo.AssetPath, handle.AssetInfo.AssetType)));

    public void CreateDefaultPackage(string packageName)
    {
        _defaultPackageName = packageName;
        _defaultPackage = Assets.TryGetPackage(packageName) ?? Assets.CreatePackage(packageName);
    }

    public void SetDefaultPackage(string packageName)
    {
        if (_defaultPackage is null)
        {
            CreateDefaultPackage(packageName);
        }

        Assets.DefaultPackage = Package;
    }

    public bool CheckLocationValid(string location) => Package.CheckLocationValid(location);

    public string[] GetAssetPaths(string tag) => Array.ConvertAll(Package.GetAssetInfos(tag), static info => info.AssetPath);

    public string[] GetAssetAddresses(string tag) => Array.ConvertAll(Package.GetAssetInfos(tag), static info => info.Address);

    public Type[] GetAssetTypes(string tag) => Array.ConvertAll(Package.GetAssetInfos(tag), static info => info.AssetType);

    public (string Path, Type Type)[] GetAssetPathsAndTypes(string tag) => Array.ConvertAll(Package.GetAssetInfos(tag), static info => (info.AssetPath, info.AssetType));

    public bool IsAssetCached(EngineObject? asset) => asset is not null && _cachedAssetHandles.ContainsKey(asset);

    public bool IsAssetCached(string location, Type type) => _cachedAssets.Contains((location, type));

    public string GetDefaultPackageVersion() => Package.Version;

    public void SetOperationSystemMaxTimeSlice(int milliseconds) => Assets.TimeSliceMs = milliseconds;

    private static T? Read<T>(RawFileHandle handle, Func<RawFileHandle, T?> read) where T : class
    {
        T? data = read(handle);
        handle.Release();
        return data;
    }

    private static async GameTask Tell<T>(GameTask<T> load, Action<T>? callback)
    {
        T data = await load;
        callback?.Invoke(data);
    }

    private static async GameTask Follow(SceneLoad load, Action<float>? progress)
    {
        while (progress is not null && !load.IsDone)
        {
            progress(load.Progress);
            await GameTask.NextFrame();
        }

        await load;
        progress?.Invoke(1);
    }

    /// <summary>Keeps one handle for each object, so a second one goes back at once.</summary>
    private EngineObject? Record(AssetHandle handle, string location, Type type)
    {
        EngineObject? asset = handle.AssetObject;
        if (asset is null || !_cachedAssetHandles.TryAdd(asset, handle))
        {
            handle.Release();
            return asset;
        }

        _assetHandleHashes[RuntimeHelpers.GetHashCode(handle)] = asset;
        _cachedAssetHandlesList.Add(handle);
        _cachedAssets.Add((location, type));
        return asset;
    }

    /// <summary>The callback comes first: inside it the asset does not count as cached yet.</summary>
    private void TellAndRecord<T>(AssetHandle handle, string location, Action<T?>? callback) where T : EngineObject
    {
        try
        {
            callback?.Invoke(handle.AssetObject as T);
        }
        finally
        {
            Record(handle, location, typeof(T));
        }
    }

    private AssetHandle? LoadTemplate(string location) => HandleOf(Load(location, typeof(SceneObject)));

    private async GameTask<AssetHandle?> LoadTemplateAsync(string location) => HandleOf(await LoadAsync(location, typeof(SceneObject)));

    private AssetHandle? HandleOf(EngineObject? template) => template is null ? null : _cachedAssetHandles[template];

    private void ClearAllBut(Predicate<AssetHandle> isKept)
    {
        for (int i = _cachedAssetHandlesList.Count - 1; i >= 0; i--)
        {
            AssetHandle handle = _cachedAssetHandlesList[i];
            if (!isKept(handle))
            {
                Drop(handle.AssetObject!, handle);
                _cachedAssetHandlesList.RemoveAt(i);
            }
        }

        Package.UnloadUnusedAssets();
    }

    private void Drop(EngineObject asset, AssetHandle handle)
    {
        _cachedAssets.Remove((handle.AssetInfo.AssetPath, handle.AssetInfo.AssetType));
        _assetHandleHashes.Remove(RuntimeHelpers.GetHashCode(handle));
        _cachedAssetHandles.Remove(asset);
        handle.Release();
    }
}
