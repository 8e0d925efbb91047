/*
 * Offers the same work in several styles: a result returned directly, a GameTask to await, or a
 * callback. Most loads can yield null, so callers check before use. What was loaded is given back
 * one by one through ReleaseAsset, or in bulk through ClearAssetsCache with a list of what to
 * keep. The remaining members choose the package and answer questions about locations, tags and
 * the cache.
 */
using System.Collections;
using System.Numerics;
using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Loads, instantiates and releases assets, raw files and scenes by their location.</summary>
public interface IAssetsManager
{
    T? Load<T>(string location) where T : EngineObject;

    /// <summary>
    /// For a type known only at run time; the result comes back as EngineObject and the caller
    /// casts it.
    /// </summary>
    EngineObject? Load(string location, Type type);

    GameTask<T?> LoadAsync<T>(string location) where T : EngineObject;

    GameTask<EngineObject?> LoadAsync(string location, Type type);

    /// <summary>
    /// Returns nothing to await, so the result reaches the caller only through the callback, and it
    /// may be null.
    /// </summary>
    void LoadAsyncWithCallback<T>(string location, Action<T?>? callback) where T : EngineObject;

    /// <summary>The same as a routine that steps once a frame.</summary>
    IEnumerator CorLoadWithCallback<T>(string location, Action<T?>? callback) where T : EngineObject;

    /// <summary>
    /// One callback serves the whole batch. The map is keyed by location, so a repeated location
    /// has one entry, and a value may be null: test it, not just the key.
    /// </summary>
    void LoadAssetsAsyncWithCallback<T>(string[] locations, Action<Dictionary<string, T?>>? callback) where T : EngineObject;

    /// <summary>
    /// Reports progress only; use LoadSceneAsyncWithCallback when the scene's name is needed.
    /// </summary>
    void LoadSceneAsync(string location, SceneLoadMode loadSceneMode, Action<float>? progress = null);

    /// <summary>The callback gets the scene's name.</summary>
    void LoadSceneAsyncWithCallback(string location, SceneLoadMode loadSceneMode, Action<string>? callback = null, Action<float>? progress = null);

    /// <summary>
    /// Null is distinct from an empty array, which is a file without bytes.
    /// </summary>
    byte[]? LoadRawFile(string location);

    string? LoadRawFileText(string location);

    GameTask<byte[]?> LoadRawFileAsync(string location);

    void LoadRawFileAsyncWithCallback(string location, Action<byte[]?>? callback);

    GameTask<string?> LoadRawFileTextAsync(string location);

    void LoadRawFileTextAsyncWithCallback(string location, Action<string?>? callback);

    GameTask<SceneObject?> InstantiateAsync(string location);

    GameTask<SceneObject?> InstantiateAsync(string location, Transform? parent, bool worldPositionStays = false);

    GameTask<SceneObject?> InstantiateAsync(string location, Vector3 position, Quaternion rotation);

    GameTask<SceneObject?> InstantiateAsync(string location, Vector3 position, Quaternion rotation, Transform? parent);

    SceneObject? InstantiateSync(string location);

    SceneObject? InstantiateSync(string location, Transform? parent, bool worldPositionStays = false);

    SceneObject? InstantiateSync(string location, Vector3 position, Quaternion rotation);

    SceneObject? InstantiateSync(string location, Vector3 position, Quaternion rotation, Transform? parent);

    void ReleaseAsset(EngineObject? asset);

    /// <summary>By the number that names one load.</summary>
    void ReleaseAsset(int hash);

    /// <summary>Releases everything but the assets given.</summary>
    void ClearAssetsCache(IReadOnlyCollection<EngineObject>? keep);

    /// <summary>
    /// Names assets by location and type, so no reference to them is needed. A bare null fits both
    /// overloads and does not compile without a cast.
    /// </summary>
    void ClearAssetsCache(IReadOnlyCollection<(string Location, Type Type)>? keep);

    void CreateDefaultPackage(string packageName);

    void SetDefaultPackage(string packageName);

    bool CheckLocationValid(string location);

    string[] GetAssetPaths(string tag);

    string[] GetAssetAddresses(string tag);

    Type[] GetAssetTypes(string tag);

    (string Path, Type Type)[] GetAssetPathsAndTypes(string tag);

    bool IsAssetCached(EngineObject? asset);

    bool IsAssetCached(string location, Type type);

    string? DefaultPackageName { get; }

    string GetDefaultPackageVersion();

    /// <summary>Milliseconds a frame may spend on loads that run in the background.</summary>
    void SetOperationSystemMaxTimeSlice(int milliseconds);
}
