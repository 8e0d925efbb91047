/*
 * Sorts free buffers into lists by target and stride. GetBuffer takes a fitting one out of its
 * list or makes a new one, and ReturnBuffer puts it back and trims the list when it grows beyond
 * maxFreeBuffers. Some statistics are counted along the way, the others are summed when asked for.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Keeps some released buffers of each kind for the next who wants one.</summary>
public sealed class GraphicsBufferPool(int maxFreeBuffers)
{
    private readonly Dictionary<int, List<GraphicsBuffer>> _pools = [];
    private Statistics stats;

    public GraphicsBuffer GetBuffer(int target, int size, int stride)
    {
        int id = GetPoolID(target, stride);
        if (!_pools.TryGetValue(id, out List<GraphicsBuffer>? free))
        {
            _pools[id] = free = [];
        }

        // The first that is large enough is taken, not the closest fit, so callers may get more
        // elements than they asked for.
        int fitting = free.FindIndex(b => b.Count >= size);
        GraphicsBuffer buffer = fitting >= 0 ? free[fitting] : new GraphicsBuffer(target, size, stride);
        if (fitting >= 0)
        {
            free.RemoveAt(fitting);
        }

        stats.currentUsedBuffers++;
        // Counts the buffer's real size and not the one asked for, to match what ReturnBuffer
        // subtracts.
        stats.inuseMemory += buffer.Count * stride;
        return buffer;
    }

    public void ReturnBuffer(GraphicsBuffer? buffer)
    {
        if (buffer is null)
        {
            Log.Error("Null buffer returned to the pool");
            return;
        }

        if (!buffer.IsValid)
        {
            buffer.Dispose();
            stats.currentUsedBuffers--;
            return;
        }

        // Lists are made only in GetBuffer, so a buffer of a kind never requested here is refused
        // and not disposed.
        if (!_pools.TryGetValue(GetPoolID(buffer.Target, buffer.Stride), out List<GraphicsBuffer>? free))
        {
            Log.Error("Releasing buffer that has no pool");
            return;
        }

        free.Add(buffer);
        stats.currentUsedBuffers--;
        stats.inuseMemory -= buffer.Count * buffer.Stride;
        if (free.Count > maxFreeBuffers)
        {
            free.RemoveAll(static b => !b.IsValid);
            // Dropping the smallest keeps those that fit more requests; it may be the one just
            // returned. That one is valid, so the list cannot be empty here.
            GraphicsBuffer smallest = free.MinBy(static b => b.Count)!;
            free.Remove(smallest);
            smallest.Dispose();
            stats.resizeEvents++;
        }
    }

    public Statistics GetStatistics()
    {
        stats.poolCount = _pools.Count;
        stats.currentFreeBuffers = _pools.Values.Sum(static free => free.Count);
        stats.reservedMemory = _pools.Values.Sum(static free => free.Sum(static b => b.Count * b.Stride));
        return stats;
    }

    public void ReleaseUnusedBuffers()
    {
        foreach (List<GraphicsBuffer> free in _pools.Values)
        {
            free.ForEach(static b => b.Dispose());
            // The emptied lists stay in place, so buffers still in use can be returned later.
            free.Clear();
        }

        stats = default;
    }

    /// <summary>
    /// Target 2 with stride 16 gives 200016. Kinds stay apart only while strides are below 100000.
    /// </summary>
    private static int GetPoolID(int target, int stride) => (target * 100_000) + stride;

    /// <summary>Numbers of buffers, and their bytes.</summary>
    public struct Statistics
    {
        public int poolCount;
        public int reservedMemory;
        public int inuseMemory;
        public int currentFreeBuffers;
        public int currentUsedBuffers;
        public int resizeEvents;
    }
}
