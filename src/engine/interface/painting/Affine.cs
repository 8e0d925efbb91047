using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>From an element's space (y up) to window pixels (y down).</summary>
internal struct Affine
{
    /// <summary>The x and y axes of the element, in pixels per canvas unit.</summary>
    public Vector2 X;
    public Vector2 Y;
    public Vector2 Origin;

    /// <summary>Upright: edges can go on whole pixels.</summary>
    public bool IsPlain;

    /// <summary>The screen runs from right to left. Places are mirrored, what stands there is not.</summary>
    public bool IsMirrored;

    public readonly Vector2 Apply(float x, float y) => Origin + (X * x) + (Y * y);

    public readonly bool TryInvert(Vector2 pixel, out Vector2 local)
    {
        Vector2 from = pixel - Origin;
        float determinant = (X.X * Y.Y) - (X.Y * Y.X);
        if (Math.Abs(determinant) < 1e-12f)
        {
            local = default;
            return false;
        }

        local = new Vector2(((from.X * Y.Y) - (from.Y * Y.X)) / determinant, ((from.Y * X.X) - (from.X * X.Y)) / determinant);
        return true;
    }

    /// <summary>The space of a child at its place, with its turn and scale.</summary>
    public readonly Affine Into(RectTransform child)
    {
        Affine result = this;
        Vector3 position = child.LocalPosition;
        result.Origin = Apply(position.X, position.Y);
        Quaternion turn = child.LocalRotation;
        Vector3 scale = child.LocalScale;
        if (turn == Quaternion.Identity && scale.X == 1 && scale.Y == 1)
        {
            return child.KeepsSides && IsMirrored ? result.AsRead(child.Rect) with { IsMirrored = false } : result;
        }

        // Only what a flat screen shows of a turn in space: an element turned by 180 degrees about y is mirrored.
        Vector3 x = Vector3.Transform(Vector3.UnitX, turn) * scale.X;
        Vector3 y = Vector3.Transform(Vector3.UnitY, turn) * scale.Y;
        result.X = (X * x.X) + (Y * x.Y);
        result.Y = (X * y.X) + (Y * y.Y);
        result.IsPlain = IsPlain && x.Y == 0 && y.X == 0 && x.X > 0 && y.Y > 0;
        return child.KeepsSides && IsMirrored ? result.AsRead(child.Rect) with { IsMirrored = false } : result;
    }

    /// <summary>In a mirrored screen, the same rectangle at the same place with its left on the left: texts and pictures are read this way.</summary>
    public readonly Affine AsRead(Rect rect)
    {
        if (!IsMirrored)
        {
            return this;
        }

        Vector2 middle = new(rect.X + (rect.Width / 2), rect.Y + (rect.Height / 2));
        Vector2 centre = Apply(middle.X, middle.Y);
        Affine result = this;
        result.X.X = -X.X;
        result.Y.X = -Y.X;
        result.Origin = centre - (result.X * middle.X) - (result.Y * middle.Y);
        return result;
    }

    /// <summary>Scaled about the middle of a rectangle.</summary>
    public readonly Affine Zoomed(Rect rect, float scale)
    {
        Affine result = this;
        Vector2 centre = Apply(rect.X + (rect.Width / 2), rect.Y + (rect.Height / 2));
        result.X = X * scale;
        result.Y = Y * scale;
        result.Origin = centre - ((centre - Origin) * scale);
        return result;
    }
}
