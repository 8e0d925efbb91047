namespace Tovan.Vantorra.GamePlay;

/// <summary>A thing on loan: disposing gives it back.</summary>
public readonly struct PooledObject<T>(T value, IObjectPool<T> pool) : IDisposable where T : class
{
    public void Dispose() => pool.Release(value);
}
