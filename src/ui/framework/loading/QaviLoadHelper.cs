/*
 * Lends out assets by package and name through the loaders in QaviLoadDI, keeping its handles in
 * LoadHelper's tables. A load, immediate or awaited, first looks up the handle of the name: an
 * asset already there only gains a use, otherwise Take enters the fresh one. Each counted load
 * needs one Release, and the last Release drops the handle. Copies of templates hold a use as
 * well, remembered in g_ObjectMap until ReleaseInstantiate. The load delegates must be set before
 * the first load, as they are called without a null check; the Usual variants stay outside the
 * counting.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Loads what the interface shows and counts who uses it, so that the last one gives it back.</summary>
public static class QaviLoadHelper
{
    // Copy → the asset it was made of.
    private static readonly Dictionary<SceneObject, EngineObject> g_ObjectMap = [];

    /// <summary>
    /// The key is package and name without the type, so an asset already held is returned as it is,
    /// whatever assetType asks for. Null and an empty package share one key. When the loader finds
    /// nothing, null comes back and no use is counted.
    /// </summary>
    public static EngineObject? LoadAsset(string? pkgName, string resName, Type assetType)
    {
        LoadHandle handle = LoadHelper.GetLoad(pkgName, resName);
        if (handle.Object is { } known)
        {
            // Two loads of one name call the loader once and leave RefCount at 2, so two releases
            // are due.
            handle.AddRefCount();
            return known;
        }

        try
        {
            (EngineObject? asset, int id) = QaviLoadDI.LoadAssetFunc!(pkgName, resName, assetType);
            return Take(handle, asset, id);
        }
        finally
        {
            // Runs after a throwing loader too; otherwise a failed name would leave an empty
            // handle in the table.
            ForgetUnlessUsed(handle);
        }
    }

    public static T? LoadAsset<T>(string? pkgName, string resName) where T : EngineObject => (T?)LoadAsset(pkgName, resName, typeof(T));

    public static T? LoadAsset<T>(string resName) where T : EngineObject => LoadAsset<T>(null, resName);

    public static EngineObject? LoadAsset(string resName, Type assetType) => LoadAsset(null, resName, assetType);

    public static Sprite? LoadAsset(string spriteName) => LoadAsset<Sprite>(spriteName);

    public static GameTask<EngineObject?> LoadAssetAsync(string? pkgName, string resName, Type assetType) =>
        LoadAsync(pkgName, resName, assetType, static (package, name, type) => QaviLoadDI.LoadAssetAsyncFunc!(package, name, type));

    /// <summary>
    /// Sprites have a loader of their own. Its lambda awaits because a task of (Sprite, int) does
    /// not convert to a task of (EngineObject, int), while the awaited tuple does.
    /// </summary>
    public static async GameTask<T?> LoadAssetAsync<T>(string? pkgName, string resName) where T : EngineObject =>
        (T?)await (typeof(T) == typeof(Sprite)
            ? LoadAsync(pkgName, resName, typeof(T), static async (package, name, _) => await QaviLoadDI.LoadSpriteAsyncFunc!(package, name))
            : LoadAssetAsync(pkgName, resName, typeof(T)));

    public static GameTask<T?> LoadAssetAsync<T>(string resName) where T : EngineObject => LoadAssetAsync<T>(null, resName);

    public static GameTask<EngineObject?> LoadAssetAsync(string resName, Type assetType) => LoadAssetAsync(null, resName, assetType);

    public static GameTask<Sprite?> LoadAssetAsync(string spriteName) => LoadAssetAsync<Sprite>(spriteName);

    public static void LoadAssetAsync(string? pkgName, string resName, Type assetType, Action<EngineObject>? action) =>
        LoadAssetAsyncAction(pkgName, resName, assetType, action).Forget();

    public static void LoadAssetAsync<T>(string? pkgName, string resName, Action<T>? action) where T : EngineObject =>
        LoadAssetAsyncAction(pkgName, resName, action).Forget();

    public static void LoadAssetAsync(string resName, Type assetType, Action<EngineObject>? action) => LoadAssetAsync(null, resName, assetType, action);

    public static void LoadAssetAsync<T>(string resName, Action<T>? action) where T : EngineObject => LoadAssetAsync(null, resName, action);

    public static GameTask LoadAssetAsyncAction(string? pkgName, string resName, Type assetType, Action<EngineObject>? action) =>
        Tell(LoadAssetAsync(pkgName, resName, assetType), pkgName + " " + resName, action);

    public static GameTask LoadAssetAsyncAction<T>(string? pkgName, string resName, Action<T>? action) where T : EngineObject =>
        Tell(LoadAssetAsync<T>(pkgName, resName), pkgName + " " + resName, action);

    /// <summary>Without counting: nobody has to give it back.</summary>
    public static T? LoadAssetUsual<T>(string fileName) where T : EngineObject => (T?)QaviLoadDI.LoadAssetUsualFunc!(fileName, typeof(T));

    public static void LoadAssetAsyncUsual<T>(string fileName, Action<T>? action) where T : EngineObject => LoadAssetAsyncUsualAction(fileName, action).Forget();

    /// <summary>
    /// The wrapper casts for the caller. A null action stays null, and Tell then still reports a
    /// failed load.
    /// </summary>
    public static GameTask LoadAssetAsyncUsualAction<T>(string fileName, Action<T>? action) where T : EngineObject =>
        Tell(QaviLoadDI.LoadAssetAsyncUsualFunc!(fileName, typeof(T)), fileName, action is null ? null : asset => action((T)asset));

    /// <summary>A copy of a template. <see cref="ReleaseInstantiate"/> gives its use of the template back.</summary>
    public static SceneObject? LoadAssetInstantiate(string? pkgName, string resName, Transform? parent = null) =>
        Copy(LoadAsset<SceneObject>(pkgName, resName), parent);

    /// <summary>
    /// Every copy takes its own use of the template: three copies raise RefCount by 3.
    /// </summary>
    public static async GameTask<SceneObject?> LoadAssetAsyncInstantiate(string? pkgName, string resName, Transform? parent = null) =>
        Copy(await LoadAssetAsync<SceneObject>(pkgName, resName), parent);

    public static void LoadAssetAsyncInstantiate(string? pkgName, string resName, Action<SceneObject>? action) =>
        Tell(LoadAssetAsyncInstantiate(pkgName, resName), pkgName + " " + resName, action).Forget();

    /// <summary>The copy itself stays.</summary>
    public static void ReleaseInstantiate(SceneObject? instance)
    {
        // Removing the entry makes a second call for the same copy do nothing, so one copy cannot
        // give back two uses. Null and objects that were not copied here are ignored.
        if (instance is not null && g_ObjectMap.Remove(instance, out EngineObject? asset))
        {
            Release(asset);
        }
    }

    /// <summary>
    /// An asset without a handle is only reported in the log.
    /// </summary>
    public static void Release(EngineObject obj) => LoadHelper.GetLoadHandle(obj)?.RemoveRefCount();

    /// <summary>Whether there is such an asset. Without anybody to ask, the load will tell.</summary>
    public static bool VerifyAssetValidity(string? pkgName, string resName) => QaviLoadDI.VerifyAssetValidityFunc?.Invoke(pkgName, resName) ?? true;

    public static bool VerifyAssetValidity(string resName) => VerifyAssetValidity(null, resName);

    /// <summary>
    /// Counts play no part here: the tables are emptied first, then the loading side is told to
    /// drop everything.
    /// </summary>
    public static void ReleaseAll()
    {
        LoadHelper.PutAll();
        QaviLoadDI.ReleaseAllAction?.Invoke();
    }

    private static async GameTask<EngineObject?> LoadAsync(
        string? pkgName, string resName, Type assetType, Func<string?, string, Type, GameTask<(EngineObject? Asset, int Handle)>> load)
    {
        LoadHandle handle = LoadHelper.GetLoad(pkgName, resName);
        if (handle.WaitAsync)
        {
            // The handle may have left the table during the wait, which is why the lookup starts
            // again from the name.
            await GameTask.While(() => handle.WaitAsync);

            // The other load may have failed, or its asset may be gone again: then it is tried anew, once for all who waited.
            return await LoadAsync(pkgName, resName, assetType, load);
        }

        if (handle.Object is { } known)
        {
            handle.AddRefCount();
            return known;
        }

        // Set before the loader is called, so that a second caller for this name waits instead of
        // starting a load of its own.
        handle.SetWaitAsync(true);
        try
        {
            (EngineObject? asset, int id) = await load(pkgName, resName, assetType);
            return Take(handle, asset, id);
        }
        finally
        {
            // Must come before ForgetUnlessUsed, which keeps a handle that is still marked as
            // loading.
            handle.SetWaitAsync(false);
            ForgetUnlessUsed(handle);
        }
    }

    /// <summary>Counts a use of what was just loaded, at the handle that the asset has already when another name led to it first.</summary>
    private static EngineObject? Take(LoadHandle handle, EngineObject? asset, int id)
    {
        if (asset is null)
        {
            return null;
        }

        // FindLoadHandle is silent, since a fresh asset normally has no handle yet. If names A and
        // B lead to one asset, B's load counts at A's handle; B's own handle stays empty and is
        // forgotten afterwards.
        if (LoadHelper.FindLoadHandle(asset) is { } first)
        {
            first.AddRefCount();
            return asset;
        }

        LoadHelper.AddLoadHandle(asset, handle);
        // Filling in Object is what makes the later ForgetUnlessUsed keep the entry.
        handle.ResetHandle(asset, id);
        handle.AddRefCount();
        return asset;
    }

    /// <summary>
    /// An empty handle stays while WaitAsync is set: an immediate load that fails must not remove
    /// the entry on which an awaited load of the same name is working.
    /// </summary>
    private static void ForgetUnlessUsed(LoadHandle handle)
    {
        if (handle.Object is null && !handle.WaitAsync)
        {
            LoadHelper.PutLoad(handle.PkgName, handle.ResName);
        }
    }

    private static SceneObject? Copy(SceneObject? template, Transform? parent)
    {
        if (template is null)
        {
            return null;
        }

        SceneObject copy = SceneObject.Instantiate(template, parent);
        // Ties the copy to the use taken by the load, so that ReleaseInstantiate can find the
        // template again.
        g_ObjectMap[copy] = template;
        return copy;
    }

    /// <summary>
    /// The action is called only with an asset; on null the name goes to the log instead.
    /// </summary>
    private static async GameTask Tell<T>(GameTask<T?> load, string name, Action<T>? action) where T : EngineObject
    {
        if (await load is { } asset)
        {
            action?.Invoke(asset);
        }
        else
        {
            Log.Error("异步加载对象失败 " + name);
        }
    }
}
