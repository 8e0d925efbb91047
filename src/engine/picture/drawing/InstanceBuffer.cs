using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>All instances of a pass in one array, sent to the graphics card at once.</summary>
internal sealed class InstanceBuffer
{
    private Instance[] _items = new Instance[1024];
    private uint _handle;
    private int _generation;

    public int Count { get; private set; }

    public uint Handle => _handle;

    public ReadOnlySpan<Instance> All => _items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Room for more at the end; valid until the next call.</summary>
    public Span<Instance> Take(int count)
    {
        if (Count + count > _items.Length)
        {
            Array.Resize(ref _items, Math.Max(Count + count, _items.Length * 2));
        }

        Span<Instance> taken = _items.AsSpan(Count, count);
        Count += count;
        return taken;
    }

    public unsafe void Upload()
    {
        GL gl = Gl.Api;
        if (_generation != Gl.Generation)
        {
            _generation = Gl.Generation;
            _handle = gl.GenBuffer();
        }

        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _handle);
        fixed (Instance* data = _items)
        {
            // A whole new store each time, so that the card need not finish the last pass first.
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Count * Instance.Size), data, BufferUsageARB.StreamDraw);
        }
    }
}
