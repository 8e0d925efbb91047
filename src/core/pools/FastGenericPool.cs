using Tovan.Engine;

namespace Tovan.Core.Pool;

/// <summary>One pool for each class of small objects. They come back from it as they were given back.</summary>
public class FastGenericPool<T> where T : class, new()
{
    private const int DefaultCapacity = 32;

    private static readonly Spares<T> s_Pool = new(static () => new T(), capacity: DefaultCapacity);

    public static T Get() => s_Pool.Get();

    public static PooledObject<T> Get(out T value) => s_Pool.Get(out value);

    public static void Release(T toRelease)
    {
        ArgumentNullException.ThrowIfNull(toRelease);
        s_Pool.Release(toRelease);
    }
}
