using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.WorldStreamer;

/// <summary>How many things come into the world in a frame. A row of new zones before the town has thousands, which nobody needs at once: they are far away.</summary>
internal static class PlacingPace
{
    /// <summary>They take a millisecond or two, with all that follows from them.</summary>
    private const int ThingsAFrame = 60;

    private static long s_frame;
    private static int s_left;

    /// <summary>False when this frame has had its share. Behind a loading picture there is no limit, and where time is stepped the loader counts for itself.</summary>
    public static bool TryTake()
    {
        if (s_frame != Clock.FrameNumber)
        {
            (s_frame, s_left) = (Clock.FrameNumber, ThingsAFrame);
        }

        return Window.IsInHurry || Clock.IsStepped || s_left-- > 0;
    }
}
