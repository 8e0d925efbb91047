using System.Runtime;

namespace Tovan.Engine;

/// <summary>Room for all that a match leaves behind, so that no collection of memory stops a frame of it.</summary>
public static class CalmMemory
{
    /// <summary>A match of eight minutes leaves 100 MB. Once it is used up, memory is collected as ever.</summary>
    private const long Room = 192L << 20;

    /// <summary>Of it for large arrays.</summary>
    private const long RoomForLarge = 32L << 20;

    /// <summary>Machines with less need the room for other things.</summary>
    private const int LeastSystemMb = 6_000;

    /// <summary>Collects once, thoroughly: a tenth of a second behind a loading picture.</summary>
    public static void Begin()
    {
        End();
        if (Device.SystemMemoryMb >= LeastSystemMb)
        {
            try
            {
                GC.TryStartNoGCRegion(Room, RoomForLarge);
            }
            catch (ArgumentOutOfRangeException)
            {
                // More than this machine's collector can set aside: it goes on as ever.
            }
        }
    }

    public static void End()
    {
        if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion)
        {
            try
            {
                GC.EndNoGCRegion();
            }
            catch (InvalidOperationException)
            {
                // It was used up in this very moment, by another thread.
            }
        }
    }
}
