namespace Tovan.Vantorra.GamePlay;

/// <summary>Keeps some things for their next use and forgets those that nobody has needed for a while.</summary>
public sealed class ObjectPool<T> : IObjectPool<T>, IDisposable where T : class
{
    private readonly List<T> m_List;
    private readonly Func<T> m_CreateFunc;
    private readonly Action<T>? m_ActionOnGet;
    private readonly Action<T>? m_ActionOnRelease;
    private readonly Action<T>? m_ActionOnDestroy;
    private readonly int m_MaxSize;
    private readonly bool m_CollectionCheck;

    /// <summary>Seconds that each idle thing has waited, in the order of the list; none as long as they may wait for ever.</summary>
    private List<float>? m_Expire;

    /// <param name="collectionCheck">What is back already is not taken a second time.</param>
    /// <param name="maxSize">More idle things than these are destroyed at once.</param>
    public ObjectPool(
        Func<T> createFunc,
        Action<T>? actionOnGet = null,
        Action<T>? actionOnRelease = null,
        Action<T>? actionOnDestroy = null,
        bool collectionCheck = true,
        int defaultCapacity = 10,
        int maxSize = 10_000)
    {
        ArgumentNullException.ThrowIfNull(createFunc);
        if (maxSize <= 0)
        {
            throw new ArgumentException("Max Size must be greater than 0", nameof(maxSize));
        }

        m_List = new List<T>(defaultCapacity);
        m_CreateFunc = createFunc;
        m_ActionOnGet = actionOnGet;
        m_ActionOnRelease = actionOnRelease;
        m_ActionOnDestroy = actionOnDestroy;
        m_CollectionCheck = collectionCheck;
        m_MaxSize = maxSize;
    }

    /// <summary>Seconds.</summary>
    public float Expiration { get; private set; }

    /// <summary>Made here and not destroyed yet.</summary>
    public int CountAll { get; private set; }

    public int CountInactive => m_List.Count;

    public int CountActive => CountAll - CountInactive;

    /// <summary>From now on the pool has to be updated.</summary>
    /// <param name="expiration">Seconds.</param>
    public void SetExpiration(float expiration)
    {
        Expiration = expiration;
        m_Expire = [.. m_List.Select(static _ => 0f)];
    }

    public void OnUpdate(float dt)
    {
        if (m_Expire is null)
        {
            return;
        }

        for (int i = m_List.Count - 1; i >= 0; i--)
        {
            m_Expire[i] += dt;
            if (m_Expire[i] > Expiration)
            {
                T element = m_List[i];
                m_List.RemoveAt(i);
                m_Expire.RemoveAt(i);
                Destroy(element);
            }
        }
    }

    public T Get()
    {
        T element;
        if (m_List.Count > 0)
        {
            element = m_List[^1];
            m_List.RemoveAt(m_List.Count - 1);
            m_Expire?.RemoveAt(m_List.Count);
        }
        else
        {
            element = m_CreateFunc();
            CountAll++;
        }

        m_ActionOnGet?.Invoke(element);
        return element;
    }

    public PooledObject<T> Get(out T v) => new(v = Get(), this);

    public void Release(T element)
    {
        if (m_CollectionCheck && m_List.Contains(element))
        {
            return;
        }

        m_ActionOnRelease?.Invoke(element);
        if (CountInactive >= m_MaxSize)
        {
            Destroy(element);
            return;
        }

        m_List.Add(element);
        m_Expire?.Add(0);
    }

    public void Clear()
    {
        foreach (T element in m_List)
        {
            m_ActionOnDestroy?.Invoke(element);
        }

        m_List.Clear();
        m_Expire?.Clear();
        CountAll = 0;
    }

    public void Dispose() => Clear();

    private void Destroy(T element)
    {
        CountAll--;
        m_ActionOnDestroy?.Invoke(element);
    }
}
