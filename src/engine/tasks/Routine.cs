using System.Collections;

namespace Tovan.Engine;

/// <summary>Steps spread over frames: after each <c>yield</c> it goes on in the next frame, or when the yielded task, routine or inner steps have ended.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> _steps = new();
    private readonly GameTask _end = new();

    // SPEED: one delegate for all its frames.
    private readonly Action _advance;

    internal Routine(IEnumerator steps)
    {
        _steps.Push(steps);
        _advance = Advance;
    }

    public static Routine Ended { get; } = MakeEnded();

    public bool IsDone => _end.IsDone;

    /// <summary>Ends with the routine, also when it is stopped.</summary>
    public GameTask End => _end;

    /// <summary>Runs steps without a host; only <see cref="Stop"/> ends them early.</summary>
    public static Routine Run(IEnumerator steps)
    {
        Routine routine = new(steps);
        routine.Begin();
        return routine;
    }

    public void Stop()
    {
        // Their "finally" parts run now; steps that are just running end at their next yield.
        while (_steps.TryPop(out IEnumerator? steps))
        {
            if (steps is IDisposable disposable)
            {
                Guard.Run(disposable.Dispose);
            }
        }

        _end.Complete();
    }

    public GameTaskAwaiter GetAwaiter() => _end.GetAwaiter();

    internal void Begin() => Advance();

    private void Advance()
    {
        while (!IsDone)
        {
            if (!_steps.TryPeek(out IEnumerator? steps))
            {
                _end.Complete();
                return;
            }

            bool hasMore;
            try
            {
                hasMore = steps.MoveNext();
            }
            catch (Exception error)
            {
                Log.Exception(error);
                Stop();
                return;
            }

            if (IsDone)
            {
                return;
            }

            if (!hasMore)
            {
                _steps.Pop();
                continue;
            }

            if (steps.Current is IEnumerator inner)
            {
                _steps.Push(inner);
                continue;
            }

            GameTask? wait = steps.Current is Routine other ? other._end : steps.Current as GameTask;

            // What is already over costs a frame, so that a loop over waits of no length cannot hang the game.
            (wait is { IsDone: false } ? wait : GameTask.NextFrame()).OnDone(_advance);
            return;
        }
    }

    private static Routine MakeEnded()
    {
        Routine routine = new(Array.Empty<object>().GetEnumerator());
        routine.Stop();
        return routine;
    }
}
