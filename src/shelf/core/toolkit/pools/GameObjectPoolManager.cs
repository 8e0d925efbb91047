/*
 * Maps keys to Spares pools of copied templates, reached through static methods that look up the
 * one manager. Create must come before Get for a key, and Release needs the key that Get was
 * given, since the object itself is not asked for it. Unless Create is given other callbacks, an
 * IPoolObject on the copy decides what taking and returning do. Destroy drops one pool, Dispose
 * all of them.
 */
using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Keeps pools of copies of templates, each under a key of the caller's.</summary>
public sealed class GameObjectPoolManager : MonoSingleton<GameObjectPoolManager>, IOnlyPlayingModelSingleton, ISystem
{
    /// <summary>
    /// An IPoolObject replaces the activation instead of adding to it: its OnGet has to switch the
    /// object on if it is to be on.
    /// </summary>
    private static readonly Action<SceneObject> DefaultOnGet = static item =>
    {
        if (item.TryGetComponent(out IPoolObject? pooled))
        {
            pooled.OnGet();
        }
        else
        {
            item.SetActive(true);
        }
    };

    private static readonly Action<SceneObject> DefaultOnRecycle = static item =>
    {
        if (item.TryGetComponent(out IPoolObject? pooled))
        {
            pooled.OnRelease();
        }
        else
        {
            item.SetActive(false);
        }
    };

    private static readonly Action<SceneObject> DefaultOnDestroy = static item => EngineObject.Destroy(item);

    private readonly Dictionary<object, Spares<SceneObject>> _templatePools = [];

    /// <summary>False, with an error in the log, when the key is taken or the template is unfit.</summary>
    public static bool Create(
        object key,
        SceneObject template,
        int initialPoolSize = 1,
        int maxPoolSize = 100,
        Action<SceneObject>? onGet = null,
        Action<SceneObject>? onRecycle = null,
        Action<SceneObject>? onDestroy = null)
    {
        GameObjectPoolManager manager = Singleton;
        if (!manager)
        {
            return ReportMissing();
        }

        // Checked before Add, which would throw on a taken key; the pool already there stays as it
        // is.
        if (manager._templatePools.ContainsKey(key))
        {
            Log.Error($"{template.Name},instanceId:{key} already exist!");
            return false;
        }

        // The default callbacks fetch a single IPoolObject, so a second one would never be told of
        // a get or a release.
        if (template.GetComponents<IPoolObject>().Length > 1)
        {
            Log.Error(template.Name + " has more than one IPoolObject component! refuse to register");
            return false;
        }

        // A maximum below 1 throws, unlike the refusals above, which return false; nothing has
        // been added by then.
        ArgumentOutOfRangeException.ThrowIfLessThan(maxPoolSize, 1);
        manager._templatePools.Add(key, new Spares<SceneObject>(
            () => SceneObject.Instantiate(template),
            onGet ?? DefaultOnGet,
            onRecycle ?? DefaultOnRecycle,
            onDestroy ?? DefaultOnDestroy,
            initialPoolSize,
            maxPoolSize));
        return true;
    }

    public static SceneObject? Get(in object key)
    {
        if (SingletonNullable is { } manager)
        {
            // An unknown key throws KeyNotFoundException here, whereas a missing manager gives
            // null.
            return manager._templatePools[key].Get();
        }

        ReportMissing();
        return null;
    }

    /// <summary>Takes an object and looks for a component on it. It stays taken also when it has none.</summary>
    public static bool Get<T>(in object key, out T? obj) where T : class
    {
        // False stands for two cases: no manager, or a taken object without a T.
        obj = Get(key)?.GetComponent<T>();
        return obj is not null;
    }

    /// <summary>Without a pool of that key the object is destroyed.</summary>
    public static void Release(in object key, SceneObject sceneObject)
    {
        if (SingletonNullable is not { } manager)
        {
            ReportMissing();
        }
        else if (manager._templatePools.TryGetValue(key, out Spares<SceneObject>? pool))
        {
            pool.Release(sceneObject);
        }
        else
        {
            EngineObject.Destroy(sceneObject);
            Log.Warning($"[{nameof(GameObjectPoolManager)}]:{key} not exist! Destroy the object!");
        }
    }

    /// <summary>Drops a pool with its idle objects; those in use stay in the scene.</summary>
    public static void Destroy(in object key)
    {
        if (SingletonNullable is { } manager)
        {
            // Cleared first, while the manager can still reach the pool. An object in use that is
            // released afterwards finds no pool under its key, so Release destroys it.
            manager._templatePools[key].Clear();
            manager._templatePools.Remove(key);
        }
    }

    public void Dispose()
    {
        foreach (Spares<SceneObject> pool in _templatePools.Values)
        {
            pool.Clear();
        }

        _templatePools.Clear();
    }

    private static bool ReportMissing()
    {
        Log.Error("GameObjectPoolManager is not initialized!");
        return false;
    }
}
