using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Where marks stand in this frame. Of two at one place the later one stands above the first, or below it at the picture's top, so that both can be read.</summary>
internal static class MarkPlaces
{
    private const int Most = 64;

    /// <summary>Canvas units between two marks.</summary>
    private const float Gap = 2;

    // SPEED: each frame fills the same array anew.
    private static readonly Rect[] s_taken = new Rect[Most];
    private static int s_count;
    private static long s_frame;

    static MarkPlaces() => FrameLoop.Resetting += static () => s_count = 0;

    /// <param name="middle">Canvas units from the lower left.</param>
    /// <param name="half">Half the mark's size.</param>
    /// <param name="highest">Where its middle may lie.</param>
    public static Vector2 Take(Vector2 middle, Vector2 half, float highest)
    {
        if (s_frame != Clock.FrameNumber)
        {
            (s_frame, s_count) = (Clock.FrameNumber, 0);
        }

        Vector2 free = Pass(up: true);
        free = free.Y > highest ? Pass(up: false) : free;
        if (s_count < Most)
        {
            s_taken[s_count++] = At(free);
        }

        return free;

        // Each step goes past one of them, so there are never more steps than marks.
        Vector2 Pass(bool up)
        {
            Vector2 at = middle;
            for (int step = 0; step < s_count && Find(At(at)) is >= 0 and int other; step++)
            {
                at.Y = up ? s_taken[other].YMax + Gap + half.Y : s_taken[other].Y - Gap - half.Y;
            }

            return at;
        }

        Rect At(Vector2 centre) => new(centre.X - half.X, centre.Y - half.Y, 2 * half.X, 2 * half.Y);
    }

    private static int Find(in Rect place)
    {
        for (int i = 0; i < s_count; i++)
        {
            if (s_taken[i].Overlaps(place))
            {
                return i;
            }
        }

        return -1;
    }
}
