namespace Tovan.HizCulling;

/// <summary>Copies a level into the buffer of all, so many values at a time.</summary>
public struct HiZDepthCopyJob
{
    public float[] srcDepthData;
    public float[] allDepthData;
    public int multi;

    public readonly void Execute(int index)
    {
        if (multi > 0)
        {
            srcDepthData.AsSpan(index * multi, multi).CopyTo(allDepthData.AsSpan(index * multi));
        }
    }
}
