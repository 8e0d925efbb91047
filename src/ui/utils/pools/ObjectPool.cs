namespace QaviFramework;

/// <summary>Keeps objects that are free, the last one back is the first one out, and counts them.</summary>
public class ObjectPool<T>
    where T : class, new()
{
    private readonly Tovan.Engine.Spares<T> m_Stack;

    public ObjectPool(Action<T>? actionOnGet, Action<T>? actionOnRelease) =>
        m_Stack = new Tovan.Engine.Spares<T>(Make, actionOnGet, actionOnRelease, maxIdle: int.MaxValue);

    /// <summary>How many it has made.</summary>
    public int countAll { get; private set; }

    public int countActive => countAll - countInactive;

    public int countInactive => m_Stack.CountInactive;

    public T Get() => m_Stack.Get();

    public void Release(T element) => m_Stack.Release(element);

    private T Make()
    {
        countAll++;
        return new T();
    }
}
