using System.Numerics;
using Tovan.AssetModule;
using Tovan.Engine;

namespace Tovan.PerformanceMoniter;

/// <summary>Loads, instantiates and calls within a share of each frame, and keeps pools of instances.</summary>
/// <remarks>Higher categories go first, within one the higher priorities. Times are ticks of 100 ns unless their name says milliseconds.</remarks>
public interface IPerformanceManager
{
    /// <summary>The callback gets null when there is no such asset.</summary>
    ILoadAssetOperation LoadWithCallback<T>(string location, Action<T?>? callback, uint category = 0, uint priority = 0) where T : EngineObject;

    /// <param name="isAutoReleased">Without it the caller releases the operation.</param>
    IInstantiateOperation InstantiateWithCallback(string location, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true);

    IInstantiateOperation InstantiateWithCallback(
        string location, Vector3 position, Quaternion rotation, Transform? parent, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true);

    IInstantiateOperation InstantiateWithCallback(
        string location, Transform? parent, bool worldPositionStays, Action<SceneObject?>? callback, uint category = 0, uint priority = 0, bool isAutoReleased = true);

    IMonitoredCallback MonitorFunctionCall(Action callback, uint priority = 0, bool isAutoReleased = true);

    /// <summary>Instances of the template come from a pool from now on. None is made in advance.</summary>
    /// <param name="maxSize">What comes back beyond this many is destroyed.</param>
    void SetupPool(
        SceneObject template, string location, Action<SceneObject>? onGet, Action<SceneObject>? onReturnToPool, Action<SceneObject>? onDestroy, int initialSize, int maxSize);

    void DestroyPool(string location);

    void DestroyAllPools();

    /// <summary>Without a pool the instance is destroyed, and the answer is false; so it is for one that is destroyed already.</summary>
    bool ReturnInstToPool(SceneObject template, SceneObject instance);

    bool ReturnInstToPool(string location, SceneObject instance);

    void RecordLoadAssetPredictTime(string location, long time);

    void RecordObjInstantiatePredictTime(string location, long time);

    /// <summary>0 for an asset that is there already.</summary>
    long GetLoadAssetPredictTime(string location, Type type);

    long GetLoadAssetPredictTime<T>(string location);

    /// <summary>0 while a pooled instance is ready.</summary>
    long GetObjInstantiatePredictTime(string location);

    void SaveEstimatedTimetableToFile();

    bool IsPooled(string location);

    bool IsPooled(SceneObject template);

    bool IsPoolObjectAvailable(string location);

    bool IsPoolObjectAvailable(SceneObject template);

    /// <summary>The predicted times come from a file, or were written to it.</summary>
    bool EstimatedTimetableReady { get; }

    /// <summary>After this long the first instantiation of a category runs whatever the frame has left.</summary>
    long ObjInstantiateMaxDelayMs { get; set; }

    long LoadAssetMaxDelayMs { get; set; }
}
