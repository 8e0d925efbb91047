using System.Collections.Concurrent;

namespace Tovan.Engine;

/// <summary>The one thread of the game: other threads hand their results over here.</summary>
public sealed class MainLoop : SynchronizationContext
{
    private static readonly ConcurrentQueue<(SendOrPostCallback Call, object? State, bool IsReturn)> s_posted = new();
    private static readonly MainLoop s_context = new();
    private static Thread s_thread = Thread.CurrentThread;

    private MainLoop()
    {
    }

    public static bool IsCurrent => Thread.CurrentThread == s_thread;

    /// <summary>Runs <paramref name="action"/> in a later frame; may be called from any thread.</summary>
    public static void Post(Action action) => s_posted.Enqueue((static state => ((Action)state!)(), action, false));

    /// <summary>What follows an await of a .NET task, which may end on any thread, is brought back here. Our own tasks end here anyway.</summary>
    internal static Action ComeBack<TAwaiter>(Action continuation)
    {
        if (typeof(IMainLoopAwaiter).IsAssignableFrom(typeof(TAwaiter)))
        {
            return continuation;
        }

        BackgroundWork.Begin();
        return () =>
        {
            if (IsCurrent)
            {
                BackgroundWork.End();
                continuation();
            }
            else
            {
                Post(continuation);
                BackgroundWork.End();
            }
        };
    }

    /// <summary>What follows the await of a .NET task comes this way.</summary>
    public override void Post(SendOrPostCallback d, object? state)
    {
        s_posted.Enqueue((d, state, true));
        BackgroundWork.Arrive(1);
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
        }
        else
        {
            throw new NotSupportedException("Other threads may post to the main loop, but not wait for it.");
        }
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Makes the calling thread the game's; awaits of .NET tasks then come back to it.</summary>
    internal static void Claim()
    {
        if (s_thread != Thread.CurrentThread)
        {
            s_thread = Thread.CurrentThread;
        }

        if (Current != s_context)
        {
            SetSynchronizationContext(s_context);
        }
    }

    internal static void RunPosted()
    {
        // Only what was there at the start: an action that posts itself again must not hold the frame.
        for (int i = s_posted.Count; i > 0 && s_posted.TryDequeue(out (SendOrPostCallback Call, object? State, bool IsReturn) item); i--)
        {
            if (item.IsReturn)
            {
                BackgroundWork.Arrive(-1);
            }

            try
            {
                item.Call(item.State);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }

    internal static void Reset()
    {
        s_posted.Clear();
        s_thread = Thread.CurrentThread;
        if (Current == s_context)
        {
            SetSynchronizationContext(null);
        }
    }
}
