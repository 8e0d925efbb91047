using System.Runtime.CompilerServices;

namespace Tovan.Engine;

/// <summary>What <c>await</c> uses of a <see cref="GameTask"/>.</summary>
public readonly struct GameTaskAwaiter(GameTask task) : ICriticalNotifyCompletion, IMainLoopAwaiter
{
    public bool IsCompleted => task.IsDone;

    public void GetResult() => task.ThrowIfFailed();

    public void OnCompleted(Action continuation) => task.OnDone(continuation);

    public void UnsafeOnCompleted(Action continuation) => task.OnDone(continuation);
}

/// <summary>What <c>await</c> uses of a <see cref="GameTask{T}"/>.</summary>
public readonly struct GameTaskAwaiter<T>(GameTask<T> task) : ICriticalNotifyCompletion, IMainLoopAwaiter
{
    public bool IsCompleted => task.IsDone;

    public T GetResult() => task.Result;

    public void OnCompleted(Action continuation) => task.OnDone(continuation);

    public void UnsafeOnCompleted(Action continuation) => task.OnDone(continuation);
}

/// <summary>Marks awaiters that go on on the main loop by themselves.</summary>
internal interface IMainLoopAwaiter;
