/*
 * Decides for one box per index whether the depth pyramid hides it. Execute writes just its own
 * place in the results, so indices do not depend on each other. A box that cannot be projected is
 * reported as not hidden.
 */
using Tovan.Engine.Maths;

namespace Tovan.HizCulling;

/// <summary>The same test for a pyramid whose first level lies in a buffer of its own.</summary>
public struct HizCullJob
{
    public bool[] result;
    public Bounds[] aabbs;
    public float[] depth0buffer;

    /// <summary>From the second level on.</summary>
    public float[] buffer;
    public int textureWidth;
    public int textureHeight;
    public bool isOpenGL;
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
        // The buffer begins with level 1, so only the levels between it and the chosen one are
        // skipped: for 512 by 256 and level 3 that is 32768 + 8192 = 40960.
        for (int level = 1; level < mip; level++)
        {
            start += (textureWidth >> level) * (textureHeight >> level);
        }

        (int width, int height) = (textureWidth >> mip, textureHeight >> mip);
        return box.IsBehind(mip == 0 ? depth0buffer : buffer.AsSpan(start), width, height, usesReversedZBuffer);
    }
}
