namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Memory that the graphics card reads: so many elements of so many bytes.</summary>
public sealed class GraphicsBuffer(int target, int count, int stride) : IDisposable
{
    public int Target => target;

    public int Count => count;

    public int Stride => stride;

    public bool IsValid => Bytes is not null;

    public byte[]? Bytes { get; private set; } = new byte[count * stride];

    public void Dispose() => Bytes = null;
}
