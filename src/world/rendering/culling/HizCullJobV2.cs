using Tovan.Engine.Maths;

namespace Tovan.HizCulling;

/// <summary>Says of each box whether the depth pyramid proves it hidden. All levels lie one after the other in one buffer.</summary>
public struct HizCullJobV2
{
    public bool[] result;
    public Bounds[] aabbs;
    public float[] depthbuffer;
    public bool isOpenGL;

    /// <summary>1 is near and 0 far.</summary>
    public bool usesReversedZBuffer;
    public Matrix4 world2HZB;
    public (int Width, int Height) mip0SizeVector;
    public int mipMaxIndex;

    public readonly void Execute(int index) => result[index] = IsHizCulled(index);

    public readonly bool IsHizCulled(int index)
    {
        if (!HizBox.TryProject(aabbs[index], world2HZB, out HizBox box))
        {
            return false;
        }

        int mip = box.MipFor(mip0SizeVector, mipMaxIndex);
        int start = 0;
        (int width, int height) = mip0SizeVector;
        for (int level = 0; level < mip; level++)
        {
            start += width * height;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }

        return box.IsBehind(depthbuffer.AsSpan(start, width * height), width, height, usesReversedZBuffer);
    }
}
