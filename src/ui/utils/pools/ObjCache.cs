namespace QaviFramework;

/// <summary>Objects that wait for their next use; when there is none, a function makes one.</summary>
public class ObjCache<T>(Func<T> createCallback, int capacity = 0)
{
    private readonly Stack<T> m_pool = new(Math.Max(0, capacity));

    public T Get() => m_pool.TryPop(out T? item) ? item : createCallback();

    public void Put(T value) => m_pool.Push(value);

    /// <param name="disposeItem">End what can be disposed.</param>
    public void Clear(bool disposeItem = false) => Clear(m_pool, disposeItem);

    internal static void Clear(Stack<T> pool, bool disposeItem)
    {
        if (disposeItem)
        {
            foreach (T item in pool)
            {
                if (item is IDisposer own)
                {
                    own.Dispose();
                }
                else if (item is IDisposable disposable)
                {
                    disposable.Dispose();
                }
            }
        }

        pool.Clear();
    }
}
