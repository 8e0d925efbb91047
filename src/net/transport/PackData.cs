using System.Collections.Concurrent;

namespace Tovan.Network;

/// <summary>One message between client and server: its head, its body, and for a refused request the server's words.</summary>
/// <remarks>Whoever takes it off a queue releases it, once; nobody may keep it after that.</remarks>
public sealed class PackData
{
    private static readonly ConcurrentQueue<PackData> s_free = new();

    public BytesBuffer head { get; } = new();

    public BytesBuffer body { get; } = new();

    public string errMsg { get; set; } = "";

    /// <summary>An empty one. Safe from any thread, as is the release.</summary>
    public static PackData Get() => s_free.TryDequeue(out PackData? packet) ? packet : new PackData();

    public void Release()
    {
        head.Clear();
        body.Clear();
        errMsg = "";
        s_free.Enqueue(this);
    }
}
