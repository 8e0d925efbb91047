using Tovan.Engine;

namespace QaviFramework;

/// <summary>Keeps reusable objects by their type, the first one back is the first one out. Safe from any thread.</summary>
public static class RefPool
{
    private static readonly Dictionary<Type, RefCollection> s_RefCollections = [];

    /// <summary>Types that have been used.</summary>
    public static int Count
    {
        get
        {
            lock (s_RefCollections)
            {
                return s_RefCollections.Count;
            }
        }
    }

    public static T Get<T>() where T : class, IRefPool, new() => GetRefCollection(typeof(T))!.Get<T>();

    public static IRefPool? Get(Type? refreceType) => GetRefCollection(refreceType)?.Get();

    /// <summary>False when it lies there already.</summary>
    public static bool Put(IRefPool? iRef) => GetRefCollection(iRef?.GetType()) is { } collection && collection.Put(iRef!);

    /// <summary>Makes some in advance.</summary>
    public static void Add<T>(int count) where T : class, IRefPool, new() => GetRefCollection(typeof(T))?.Add<T>(count);

    public static void Add(Type refType, int count) => GetRefCollection(refType)?.Add(count);

    public static void Remove<T>(int count) where T : class, IRefPool => Remove(typeof(T), count);

    public static void Remove(Type refType, int count) => GetRefCollection(refType, allowNull: true)?.Remove(count);

    public static void RemoveAll<T>() where T : class, IRefPool => RemoveAll(typeof(T));

    public static void RemoveAll(Type refType) => GetRefCollection(refType, allowNull: true)?.RemoveAll();

    public static void ClearAll()
    {
        lock (s_RefCollections)
        {
            foreach (RefCollection collection in s_RefCollections.Values)
            {
                collection.RemoveAll();
            }

            s_RefCollections.Clear();
        }
    }

    /// <param name="refType">A class that can be made and recycled; others are logged and give none.</param>
    /// <param name="allowNull">Do not make a collection for a type that has none yet.</param>
    public static RefCollection? GetRefCollection(Type? refType, bool allowNull = false)
    {
        if (refType is null)
        {
            Log.Error("refType == null 无效 请检查");
            return null;
        }

        lock (s_RefCollections)
        {
            if (!s_RefCollections.TryGetValue(refType, out RefCollection? collection) && !allowNull && InternalCheckRefType(refType))
            {
                s_RefCollections[refType] = collection = new RefCollection(refType);
            }

            return collection;
        }
    }

    public static bool InternalCheckRefType(Type? refType)
    {
        string? problem = refType is null ? "refType == null 无效 请检查"
            : !refType.IsClass || refType.IsAbstract ? "引用类型不是非抽象类类型"
            : !typeof(IRefPool).IsAssignableFrom(refType) ? "引用类型'" + refType.FullName + "'无效。"
            : null;
        if (problem is not null)
        {
            Log.Error(problem);
        }

        return problem is null;
    }
}
