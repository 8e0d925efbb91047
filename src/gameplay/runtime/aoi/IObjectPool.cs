namespace Tovan.Vantorra.GamePlay;

/// <summary>Where things come from that are not needed for long.</summary>
public interface IObjectPool<T> where T : class
{
    int CountInactive { get; }

    T Get();

    PooledObject<T> Get(out T v);

    void Release(T element);

    void Clear();
}
