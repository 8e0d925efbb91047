using System.Runtime.CompilerServices;

namespace Tovan.Engine;

/// <summary>A <see cref="GameTask"/> that ends with a value.</summary>
[AsyncMethodBuilder(typeof(GameTaskBuilder<>))]
public class GameTask<T> : GameTask
{
    private T _result = default!;

    /// <summary>The value of a task that has ended; throws what the task threw.</summary>
    public T Result
    {
        get
        {
            if (!IsDone)
            {
                throw new InvalidOperationException("The task has no result yet.");
            }

            ThrowIfFailed();
            return _result;
        }
    }

    public new GameTaskAwaiter<T> GetAwaiter() => new(this);

    internal bool Complete(T result)
    {
        if (IsDone)
        {
            return false;
        }

        _result = result;
        return Complete();
    }
}
