using Silk.NET.OpenGL;

namespace Tovan.Engine.Drawing;

/// <summary>All that is drawn into one frame buffer in a row. Every change of the frame buffer goes through here.</summary>
/// <remarks>
/// Without a graphics card, Mesa's main thread frees its mark of a finished pass while the thread that drew it may yet
/// write into that memory, and the game dies some time later. Whoever holds a sync object keeps the mark alive, so the
/// latest passes have one each.
/// </remarks>
public static class DrawPass
{
    /// <summary>Seconds' worth of passes: far longer than a busy system holds a thread up.</summary>
    private const int KeptMarks = 1024;

    private static readonly nint[] s_marks = new nint[KeptMarks];
    private static int s_next;

    /// <summary>Ends the running pass; what follows is drawn into this frame buffer, 0 for the window.</summary>
    public static void Begin(FramebufferTarget target, uint framebuffer)
    {
        End();
        Gl.Api.BindFramebuffer(target, framebuffer);
    }

    /// <summary>Also before pixels are read back, which waits for the pass.</summary>
    public static void End()
    {
        if (!Gl.IsSoftware)
        {
            return;
        }

        ref nint mark = ref s_marks[s_next++ & (KeptMarks - 1)];
        if (mark != 0)
        {
            Gl.Api.DeleteSync(mark);
        }

        mark = Gl.Api.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    /// <summary>Those of a former window are gone with it.</summary>
    internal static void Forget() => s_marks.AsSpan().Clear();
}
