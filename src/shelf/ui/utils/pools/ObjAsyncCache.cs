using Tovan.Engine;

namespace QaviFramework;

/// <summary>Like <see cref="ObjCache{T}"/>, for objects that take their time to be made.</summary>
public class ObjAsyncCache<T>(Func<GameTask<T>> createCallback, int capacity = 0)
{
    private readonly Stack<T> m_pool = new(Math.Max(0, capacity));

    public async GameTask<T> Get() => m_pool.TryPop(out T? item) ? item : await createCallback();

    public void Put(T value) => m_pool.Push(value);

    /// <param name="disposeItem">End what can be disposed.</param>
    public void Clear(bool disposeItem = false) => ObjCache<T>.Clear(m_pool, disposeItem);
}
