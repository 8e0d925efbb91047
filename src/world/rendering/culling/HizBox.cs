using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.HizCulling;

/// <summary>A box as the camera sees it: its edges on the picture, 0 to 1, and its depths.</summary>
internal readonly record struct HizBox(Vector3 Low, Vector3 High)
{
    /// <summary>What a reversed depth must be nearer by.</summary>
    private const float Slack = 0.000015f;

    /// <summary>False for a box that reaches beyond the picture or a clip plane: that is never hidden.</summary>
    public static bool TryProject(in Bounds bounds, in Matrix4 toClip, out HizBox box)
    {
        Vector3 low = new(float.PositiveInfinity);
        Vector3 high = new(float.NegativeInfinity);
        Matrix4x4 matrix = toClip.ToNumerics();
        for (int i = 0; i < 8; i++)
        {
            Vector3 corner = bounds.Centre + (bounds.Extents * new Vector3((i & 1) == 0 ? -1 : 1, (i & 2) == 0 ? -1 : 1, (i & 4) == 0 ? -1 : 1));
            Vector4 clip = Vector4.Transform(new Vector4(corner, 1), matrix);
            Vector3 seen = clip.AsVector3() / clip.W;
            low = Vector3.MinNumber(low, seen);
            high = Vector3.MaxNumber(high, seen);
        }

        Vector3 half = new(0.5f, 0.5f, 1);
        Vector3 shift = new(0.5f, 0.5f, 0);
        box = new HizBox((low * half) + shift, (high * half) + shift);
        return Vector3.GreaterThanOrEqualAll(box.Low, Vector3.Zero) && Vector3.LessThanOrEqualAll(box.High, Vector3.One)
            && Vector3.LessThanOrEqualAll(box.Low, Vector3.One) && Vector3.GreaterThanOrEqualAll(box.High, Vector3.Zero);
    }

    /// <summary>The level in which the box covers less than two places.</summary>
    public int MipFor((int Width, int Height) size, int last)
    {
        int covered = Math.Max((int)MathF.Floor((High.X - Low.X) * size.Width), (int)MathF.Floor((High.Y - Low.Y) * size.Height));
        return covered < 1 ? 0 : Math.Clamp((int)Math.Floor(Math.Log2(covered)), 0, last);
    }

    /// <summary>All that is drawn at its four corners is nearer.</summary>
    public bool IsBehind(ReadOnlySpan<float> level, int width, int height, bool isReversed)
    {
        int left = Math.Clamp((int)(Low.X * width), 0, Math.Max(0, width - 1));
        int right = Math.Clamp((int)(High.X * width), 0, Math.Max(0, width - 1));
        int lower = Math.Clamp((int)(Low.Y * height), 0, Math.Max(0, height - 1)) * width;
        int upper = Math.Clamp((int)(High.Y * height), 0, Math.Max(0, height - 1)) * width;
        (float a, float b, float c, float d) = (level[upper + left], level[lower + left], level[lower + right], level[upper + right]);
        return isReversed
            ? 1 - Low.Z < float.MinNumber(float.MinNumber(a, b), float.MinNumber(c, d)) - Slack
            : Math.Round((double)float.MaxNumber(float.MaxNumber(a, b), float.MaxNumber(c, d)), 6) < Math.Round((double)Low.Z, 6);
    }
}
