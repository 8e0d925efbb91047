using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Core.BVH;

/// <summary>An axis-aligned box by its corners, which can grow.</summary>
public sealed class BVHBox
{
    public BVHBox()
        : this(Vector3.Zero, Vector3.Zero)
    {
    }

    public BVHBox(Vector3 point)
        : this(point, point)
    {
    }

    public BVHBox(BVHBox box)
        : this(box.min, box.max)
    {
    }

    public BVHBox(Vector3 min, Vector3 max)
    {
        this.min = min;
        this.max = max;
    }

    public Vector3 min { get; private set; }

    public Vector3 max { get; private set; }

    /// <summary>The full size, not the half.</summary>
    public Vector3 extent => max - min;

    public Vector3 Center => (min + max) / 2;

    public Bounds Bounds => Bounds.FromMinMax(min, max);

    public void ExpandToInclude(Vector3 p)
    {
        min = Vector3.Min(min, p);
        max = Vector3.Max(max, p);
    }

    public void ExpandToInclude(BVHBox b)
    {
        min = Vector3.Min(min, b.min);
        max = Vector3.Max(max, b.max);
    }

    /// <summary>The longest axis: 0 x, 1 y, 2 z.</summary>
    public int MaxDimension()
    {
        Vector3 size = extent;
        int longest = size.Y > size.X ? 1 : 0;
        return size.Z > size[longest] ? 2 : longest;
    }

    public float SurfaceArea()
    {
        Vector3 size = extent;
        return 2 * ((size.X * size.Y) + (size.X * size.Z) + (size.Y * size.Z));
    }

    /// <summary>Where a ray enters and leaves, in lengths of its direction. From inside the box the entry lies behind the origin.</summary>
    public bool Intersect(BVHRay ray, out float dnear, out float dfar)
    {
        dnear = float.NegativeInfinity;
        dfar = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float origin = ray.origin[axis];
            float direction = ray.dir[axis];
            if (MathF.Abs(direction) < 8 * float.Epsilon)
            {
                if (origin < min[axis] || origin > max[axis])
                {
                    return false;
                }

                continue;
            }

            float first = (min[axis] - origin) / direction;
            float second = (max[axis] - origin) / direction;
            dnear = MathF.Max(dnear, MathF.Min(first, second));
            dfar = MathF.Min(dfar, MathF.Max(first, second));
            if (dnear > dfar || dfar < 0)
            {
                return false;
            }
        }

        return true;
    }

    public override string ToString() => $"center={Center}, extent={extent}";
}
