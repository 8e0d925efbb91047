namespace Tovan.HizCulling;

/// <summary>Makes the next level of the pyramid: of two by two depths the farthest.</summary>
public struct HiZDepthGeneratorJob
{
    public float[] srcDepthData;
    public float[] destDepthData;
    public float[] allDepthData;
    public int srcWidth;
    public int srcHeight;

    /// <summary>Of the new level in the buffer of all.</summary>
    public int startIndex;
    public bool usesReversedZBuffer;

    public readonly void Execute(int index)
    {
        int half = srcWidth / 2;
        int column = index % half * 2;
        int row = index / half * 2;
        float farthest = usesReversedZBuffer ? float.MaxValue : float.MinValue;
        for (int i = 0; i < 4; i++)
        {
            int source = ((row + (i / 2)) * srcWidth) + column + (i % 2);
            if (source < srcWidth * srcHeight)
            {
                farthest = usesReversedZBuffer ? MathF.Min(farthest, srcDepthData[source]) : MathF.Max(farthest, srcDepthData[source]);
            }
        }

        destDepthData[index] = farthest;
        allDepthData[startIndex + index] = farthest;
    }
}
