/*
 * Keeps pools of instances by template, with a second table that leads from a location to its
 * template, and remembers predicted times by location. SetupPool fills both tables, and a lookup
 * by location goes through both. Instances that come back are hung below a holder for their
 * template, under one inactive root. The predicted times are read from a file at initialisation,
 * changed in memory by the Record methods, and written back only when a save is asked for.
 */
using System.Text.Json;
using Tovan.Core.Utils;
using Tovan.Engine;

namespace Tovan.PerformanceMoniter;

/// <content>Pools of instances by template, and the table of predicted times.</content>
public sealed partial class PerformanceManager
{
    private const string PoolRootName = "AllPrefabPools";
    private const string TimetableFile = "estimated_timetable.json";

    private readonly Dictionary<SceneObject, Spares<SceneObject>> _instancePools = [];
    private readonly Dictionary<string, SceneObject> _locations = [];
    private EstimatedTimetable _timetable = new();
    private SceneObject? _poolRoot;

    public bool EstimatedTimetableReady { get; private set; }

    public void SetupPool(
        SceneObject template, string location, Action<SceneObject>? onGet, Action<SceneObject>? onReturnToPool, Action<SceneObject>? onDestroy, int initialSize, int maxSize)
    {
        // The template is the key, so a second call for it is refused even with another location,
        // and that location is not entered.
        if (_instancePools.ContainsKey(template))
        {
            Kernel.Log.Error("不要重复设置对象池" + template.Name);
            return;
        }

        // A holder may still stand from before, because DestroyPool leaves it in place; only
        // DestroyAllPools removes holders.
        Transform holder = FindHolder(template) ?? MakeHolder(template);
        _instancePools[template] = new Spares<SceneObject>(
            () => SceneObject.Instantiate(template),
            onGet,
            instance =>
            {
                // Done before the caller's callback, which therefore finds the instance already
                // below the inactive root.
                instance.Transform.SetParent(holder);
                onReturnToPool?.Invoke(instance);
            },
            onDestroy,
            initialSize,
            maxSize);
        _locations[location] = template;
    }

    public void DestroyPool(string location)
    {
        if (PoolOf(location, out SceneObject? template) is { } pool)
        {
            pool.Clear();
            _instancePools.Remove(template!);
            _locations.Remove(location);
        }
    }

    public void DestroyAllPools()
    {
        foreach ((SceneObject template, Spares<SceneObject> pool) in _instancePools)
        {
            pool.Clear();
            // Holders are found by name, so templates with the same name share one. The second of
            // them finds none here, as the first has already emptied its name.
            if (FindHolder(template) is { } holder)
            {
                // The next match may set up the same pool before this frame is over.
                holder.SceneObject.Name = "";
                EngineObject.Destroy(holder.SceneObject);
            }
        }

        _locations.Clear();
        _instancePools.Clear();
    }

    public bool ReturnInstToPool(SceneObject template, SceneObject instance) => Return(_instancePools.GetValueOrDefault(template), instance);

    public bool ReturnInstToPool(string location, SceneObject instance) => Return(PoolOf(location, out _), instance);

    public void RecordLoadAssetPredictTime(string location, long time) => _timetable.LoadAssetTimetable[location] = time;

    public void RecordObjInstantiatePredictTime(string location, long time) => _timetable.PrefabInstantiateTimetable[location] = time;

    /// <summary>
    /// The recorded time is looked up first, so a location without one gives 0 and never asks for
    /// the asset module. A load recorded with 30000 ticks (3 ms) counts as 30000 until the asset is
    /// cached, then as 0.
    /// </summary>
    public long GetLoadAssetPredictTime(string location, Type type) =>
        _timetable.LoadAssetTimetable.TryGetValue(location, out long time) && !AssetsManager.IsAssetCached(location, type) ? time : 0;

    public long GetLoadAssetPredictTime<T>(string location) => GetLoadAssetPredictTime(location, typeof(T));

    public long GetObjInstantiatePredictTime(string location) =>
        _timetable.PrefabInstantiateTimetable.TryGetValue(location, out long time) && !IsPoolObjectAvailable(location) ? time : 0;

    public void SaveEstimatedTimetableToFile()
    {
        EstimatedTimetableReady = true;
        FileUtils.SafeWriteAllText(FileUtils.GetPersisteFilePath(TimetableFile), Json.Write(_timetable));
    }

    public bool IsPooled(string location) => PoolOf(location, out _) is not null;

    public bool IsPooled(SceneObject template) => _instancePools.ContainsKey(template);

    public bool IsPoolObjectAvailable(string location) => PoolOf(location, out _) is { CountInactive: > 0 };

    public bool IsPoolObjectAvailable(SceneObject template) => _instancePools.GetValueOrDefault(template) is { CountInactive: > 0 };

    /// <summary>
    /// True means that the pool has taken the instance over, even if it then destroys it for being
    /// beyond its maximum size.
    /// </summary>
    private static bool Return(Spares<SceneObject>? pool, SceneObject instance)
    {
        // What went with its scene cannot be handed out again.
        if (pool is null || !instance)
        {
            EngineObject.Destroy(instance);
            return false;
        }

        pool.Release(instance);
        return true;
    }

    /// <summary>
    /// The template is null for an unknown location; a pool that is found comes with its template.
    /// </summary>
    private Spares<SceneObject>? PoolOf(string location, out SceneObject? template) =>
        _locations.TryGetValue(location, out template) ? _instancePools.GetValueOrDefault(template) : null;

    /// <summary>Inactive, so that all that rests below it is inactive too.</summary>
    private SceneObject FindPoolRoot()
    {
        // A root that has been destroyed counts as missing too, so the next use finds or makes
        // another.
        if (!_poolRoot)
        {
            _poolRoot = SceneObject.Find(PoolRootName) ?? new SceneObject(PoolRootName);
            EngineObject.KeepAcrossScenes(_poolRoot);
            _poolRoot.SetActive(false);
        }

        return _poolRoot;
    }

    private Transform? FindHolder(SceneObject template) => FindPoolRoot().Transform.Find(template.Name + "_pool");

    private Transform MakeHolder(SceneObject template)
    {
        Transform holder = new SceneObject(template.Name + "_pool").Transform;
        holder.SetParent(FindPoolRoot().Transform, keepWorldPose: false);
        return holder;
    }

    /// <summary>A file that makes no sense counts as none: the times are only a help.</summary>
    private void ReadEstimatedTimetable()
    {
        // Without a text the table stays empty and EstimatedTimetableReady stays false until a
        // save.
        if (FileUtils.SafeReadAllText(FileUtils.GetPersisteFilePath(TimetableFile)) is not { } text)
        {
            return;
        }

        try
        {
            _timetable = Json.Read<EstimatedTimetable>(text) ?? new EstimatedTimetable();
            // A null written in the file replaces the dictionary that the property starts with,
            // and the lookups need one.
            _timetable.LoadAssetTimetable ??= [];
            _timetable.PrefabInstantiateTimetable ??= [];
            EstimatedTimetableReady = true;
        }
        catch (JsonException error)
        {
            // Reading failed before the assignment, so the table from before is still in use.
            Kernel.Log.Warning("The predicted load times could not be read: {0}", error.Message);
        }
    }
}
