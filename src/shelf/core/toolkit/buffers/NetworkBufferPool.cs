namespace SceneToolkit;

/// <summary>Idle byte buffers. They come cleared and keep the size they grew to.</summary>
public sealed class NetworkBufferPool(int initialCapacity)
{
    private readonly Pool<NetworkBuffer> _pool = new(static () => new NetworkBuffer(), static writer => writer.Clear(), initialCapacity);

    /// <summary>For the main thread.</summary>
    public static NetworkBufferPool Shared { get; } = new(0);

    public NetworkBuffer Get() => _pool.Get();

    public void Return(NetworkBuffer writer) => _pool.Return(writer);
}

/// <summary>Idle buffers of items. They keep the size they grew to.</summary>
public sealed class NetworkBufferPool<T>(int initialCapacity)
{
    private readonly Pool<NetworkBuffer<T>> _pool = new(static () => new NetworkBuffer<T>(), static writer => writer.Reset(), initialCapacity);

    /// <summary>For the main thread.</summary>
    public static NetworkBufferPool<T> Shared { get; } = new(0);

    public NetworkBuffer<T> Get() => _pool.Get();

    public void Return(NetworkBuffer<T> writer) => _pool.Return(writer);
}
