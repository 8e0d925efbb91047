using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Tovan.Engine;

/// <summary>Work on the main loop that can be awaited. It runs at once up to its first real wait; awaiting one that is complete costs no frame.</summary>
/// <remarks>Cancellation ends a task quietly. An error that nobody awaits is logged once.</remarks>
[AsyncMethodBuilder(typeof(GameTaskBuilder))]
public class GameTask
{
    private static readonly List<GameTask> s_failed = [];

    private Action? _continuation;
    private List<Action>? _moreContinuations;
    private Exception? _error;
    private bool _observed;

    public static GameTask Completed { get; } = MakeCompleted();

    public bool IsDone { get; private set; }

    public bool IsCancelled => _error is OperationCanceledException;

    public bool IsFailed => _error is not null && !IsCancelled;

    public Exception? Error
    {
        get
        {
            _observed = true;
            return _error;
        }
    }

    public GameTaskAwaiter GetAwaiter() => new(this);

    /// <summary>Lets the task run on its own; its error, if any, is logged.</summary>
    public void Forget()
    {
    }

    public static GameTask<T> FromResult<T>(T result)
    {
        GameTask<T> task = new();
        task.Complete(result);
        return task;
    }

    /// <summary>Ends in a later frame, after that frame's callbacks.</summary>
    public static GameTask NextFrame(CancellationToken token = default) => Frames(1, token);

    public static GameTask Frames(int count, CancellationToken token = default) =>
        count <= 0 ? Completed : Waits.Add(new FrameWait(Clock.FrameNumber + count), token);

    /// <summary>Seconds of game time. Nothing left to wait for ends at once, a positive wait takes at least one frame.</summary>
    public static GameTask Delay(double seconds, CancellationToken token = default) =>
        seconds > 0 ? Waits.Add(new TimeWait(Clock.FrameTime + seconds, real: false), token) : Completed;

    /// <summary>Seconds of real time, which run on while the game stands still.</summary>
    public static GameTask DelayReal(double seconds, CancellationToken token = default) =>
        seconds > 0 ? Waits.Add(new TimeWait(Clock.UnscaledTime + seconds, real: true), token) : Completed;

    /// <summary>Tests once a frame.</summary>
    public static GameTask Until(Func<bool> holds, CancellationToken token = default) =>
        holds() ? Completed : Waits.Add(new ConditionWait(holds, wanted: true), token);

    public static GameTask While(Func<bool> holds, CancellationToken token = default) =>
        !holds() ? Completed : Waits.Add(new ConditionWait(holds, wanted: false), token);

    /// <summary>The start of the next physics step; asked for inside a step, the following one.</summary>
    public static GameTask NextStep(CancellationToken token = default) => Waits.NextStep.Add(token);

    public static GameTask EndOfStep(CancellationToken token = default) => Waits.EndOfStep.Add(token);

    public static GameTask AfterLateFrame(CancellationToken token = default) => Waits.AfterLate.Add(token);

    /// <summary>After the picture is drawn; asked for during that phase, the next frame's.</summary>
    public static GameTask AfterDrawing(CancellationToken token = default) => Waits.AfterDraw.Add(token);

    /// <summary>Ends when all have ended; the first error or cancellation is passed on then.</summary>
    public static async GameTask WhenAll(params GameTask[] tasks)
    {
        Exception? first = null;
        foreach (GameTask task in tasks)
        {
            try
            {
                await task;
            }
            catch (Exception error)
            {
                first ??= error;
            }
        }

        if (first is not null)
        {
            ExceptionDispatchInfo.Throw(first);
        }
    }

    public static async GameTask<T[]> WhenAll<T>(params GameTask<T>[] tasks)
    {
        await WhenAll((GameTask[])tasks);
        return [.. tasks.Select(static t => t.Result)];
    }

    /// <summary>The index of the task that ended first.</summary>
    public static GameTask<int> WhenAny(params GameTask[] tasks)
    {
        GameTask<int> any = new();
        for (int i = 0; i < tasks.Length; i++)
        {
            int index = i;
            tasks[i].OnDone(() => any.Complete(index));
        }

        return any;
    }

    /// <summary>Heavy work on another thread. It ends here in a later frame, however quick it was.</summary>
    public static GameTask<T> InBackground<T>(Func<T> work)
    {
        GameTaskSource<T> source = new();
        BackgroundWork.Begin();
        Task.Run(() =>
        {
            try
            {
                source.SetResult(work());
            }
            catch (Exception error)
            {
                source.SetError(error);
            }

            BackgroundWork.End();
        });
        return source.Task;
    }

    public static async GameTask From(Task task) => await task;

    public static async GameTask<T> From<T>(Task<T> task) => await task;

    /// <summary>A wait that ends as cancelled as soon as the token fires, while the task itself runs on.</summary>
    public GameTask Until(CancellationToken token)
    {
        if (IsDone || !token.CanBeCanceled)
        {
            return this;
        }

        GameTask bound = new();
        bound.CancelWith(token);
        OnDone(() =>
        {
            if (_error is null)
            {
                bound.Complete();
            }
            else if (bound.Fail(_error))
            {
                // Whoever waits has it now. After a cancelled wait nobody does, and it is logged here.
                _observed = true;
            }
        });
        return bound;
    }

    /// <summary>Calls back when the task has ended, however it did; at once when it already has.</summary>
    public void OnDone(Action continuation)
    {
        if (IsDone)
        {
            continuation();
        }
        else if (_continuation is null)
        {
            _continuation = continuation;
        }
        else
        {
            (_moreContinuations ??= []).Add(continuation);
        }
    }

    internal bool Complete()
    {
        if (IsDone)
        {
            return false;
        }

        IsDone = true;
        RunContinuations();
        return true;
    }

    internal bool Fail(Exception error)
    {
        if (IsDone)
        {
            return false;
        }

        _error = error;
        IsDone = true;
        if (error is not OperationCanceledException)
        {
            lock (s_failed)
            {
                s_failed.Add(this);
            }
        }

        RunContinuations();
        return true;
    }

    internal void CancelWith(CancellationToken token)
    {
        if (token.IsCancellationRequested)
        {
            Fail(new OperationCanceledException(token));
        }
        else if (token.CanBeCanceled)
        {
            CancellationTokenRegistration registration = token.UnsafeRegister(static state => ((GameTask)state!).Cancel(), this);
            OnDone(() => registration.Unregister());
        }
    }

    /// <summary>A token may fire on any thread, such as a timer's; whoever waits goes on here.</summary>
    private void Cancel()
    {
        if (MainLoop.IsCurrent)
        {
            Fail(new OperationCanceledException());
        }
        else
        {
            MainLoop.Post(() => Fail(new OperationCanceledException()));
        }
    }

    internal void ThrowIfFailed()
    {
        _observed = true;
        if (_error is not null)
        {
            ExceptionDispatchInfo.Throw(_error);
        }
    }

    /// <summary>Logs the errors that nobody has asked for by the end of the frame.</summary>
    internal static void LogUnobserved()
    {
        // SPEED: the count is read without the lock; a task that fails on another thread right now is seen next frame.
        if (s_failed.Count == 0)
        {
            return;
        }

        GameTask[] failed;
        lock (s_failed)
        {
            failed = [.. s_failed];
            s_failed.Clear();
        }

        foreach (GameTask task in failed)
        {
            if (!task._observed)
            {
                Log.Exception(task._error!);
            }
        }
    }

    private void RunContinuations()
    {
        Action? first = _continuation;
        List<Action>? more = _moreContinuations;
        _continuation = null;
        _moreContinuations = null;
        if (first is not null)
        {
            Guard.Run(first);
        }

        if (more is not null)
        {
            foreach (Action continuation in more)
            {
                Guard.Run(continuation);
            }
        }
    }

    private static GameTask MakeCompleted()
    {
        GameTask task = new();
        task.Complete();
        return task;
    }
}
