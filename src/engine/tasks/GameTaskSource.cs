namespace Tovan.Engine;

/// <summary>A task that somebody completes by hand. From another thread the result is handed over in a later frame.</summary>
public sealed class GameTaskSource<T>
{
    private readonly GameTask<T> _task = new();

    public GameTask<T> Task => _task;

    public void SetResult(T result)
    {
        if (MainLoop.IsCurrent)
        {
            _task.Complete(result);
        }
        else
        {
            MainLoop.Post(() => _task.Complete(result));
        }
    }

    public void SetError(Exception error)
    {
        if (MainLoop.IsCurrent)
        {
            _task.Fail(error);
        }
        else
        {
            MainLoop.Post(() => _task.Fail(error));
        }
    }

    public void Cancel() => SetError(new OperationCanceledException());
}
