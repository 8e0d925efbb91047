using System.Collections.Concurrent;

namespace Tovan.Network;

/// <summary>Received packets on their way to the main thread. When it is too busy to take them, the server has to wait.</summary>
internal sealed class PacketQueue
{
    private const long MostBytes = 4 * 1024 * 1024;

    private readonly ConcurrentQueue<PackData> _packets = new();
    private long _bytes;

    public bool IsEmpty => _packets.IsEmpty;

    public bool IsFull => Volatile.Read(ref _bytes) > MostBytes;

    public void Enqueue(PackData packet)
    {
        Interlocked.Add(ref _bytes, packet.head.Length + packet.body.Length);
        _packets.Enqueue(packet);
    }

    public bool TryDequeue(out PackData packet)
    {
        if (!_packets.TryDequeue(out packet!))
        {
            return false;
        }

        Interlocked.Add(ref _bytes, -packet.head.Length - packet.body.Length);
        return true;
    }
}
