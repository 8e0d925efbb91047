using System.Runtime.CompilerServices;

namespace Tovan.Engine;

/// <summary>Lets the compiler turn <c>async GameTask</c> methods into state machines.</summary>
public struct GameTaskBuilder
{
    private GameTask? _task;

    public GameTask Task => _task ??= new GameTask();

    public static GameTaskBuilder Create() => default;

    public readonly void SetStateMachine(IAsyncStateMachine stateMachine)
    {
    }

    public readonly void Start<TStateMachine>(ref TStateMachine stateMachine) where TStateMachine : IAsyncStateMachine => stateMachine.MoveNext();

    public void SetResult()
    {
        if (_task is null)
        {
            _task = GameTask.Completed;
        }
        else
        {
            _task.Complete();
        }
    }

    public void SetException(Exception exception) => Task.Fail(exception);

    public void AwaitOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : INotifyCompletion where TStateMachine : IAsyncStateMachine => awaiter.OnCompleted(MainLoop.ComeBack<TAwaiter>(Continuation(ref stateMachine)));

    public void AwaitUnsafeOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion where TStateMachine : IAsyncStateMachine => awaiter.UnsafeOnCompleted(MainLoop.ComeBack<TAwaiter>(Continuation(ref stateMachine)));

    private Action Continuation<TStateMachine>(ref TStateMachine stateMachine) where TStateMachine : IAsyncStateMachine
    {
        if (_task is Running<TStateMachine> running)
        {
            return running.MoveNext;
        }

        // The task must be known to this builder before the state machine, which holds the builder, is copied.
        running = new Running<TStateMachine>();
        _task = running;
        running.StateMachine = stateMachine;
        return running.MoveNext;
    }

    private sealed class Running<TStateMachine> : GameTask where TStateMachine : IAsyncStateMachine
    {
        public Running() => MoveNext = () => StateMachine.MoveNext();

        public TStateMachine StateMachine = default!;

        public Action MoveNext { get; }
    }
}

/// <summary>Lets the compiler turn <c>async GameTask&lt;T&gt;</c> methods into state machines.</summary>
public struct GameTaskBuilder<T>
{
    private GameTask<T>? _task;

    public GameTask<T> Task => _task ??= new GameTask<T>();

    public static GameTaskBuilder<T> Create() => default;

    public readonly void SetStateMachine(IAsyncStateMachine stateMachine)
    {
    }

    public readonly void Start<TStateMachine>(ref TStateMachine stateMachine) where TStateMachine : IAsyncStateMachine => stateMachine.MoveNext();

    public void SetResult(T result) => Task.Complete(result);

    public void SetException(Exception exception) => Task.Fail(exception);

    public void AwaitOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : INotifyCompletion where TStateMachine : IAsyncStateMachine => awaiter.OnCompleted(MainLoop.ComeBack<TAwaiter>(Continuation(ref stateMachine)));

    public void AwaitUnsafeOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion where TStateMachine : IAsyncStateMachine => awaiter.UnsafeOnCompleted(MainLoop.ComeBack<TAwaiter>(Continuation(ref stateMachine)));

    private Action Continuation<TStateMachine>(ref TStateMachine stateMachine) where TStateMachine : IAsyncStateMachine
    {
        if (_task is Running<TStateMachine> running)
        {
            return running.MoveNext;
        }

        running = new Running<TStateMachine>();
        _task = running;
        running.StateMachine = stateMachine;
        return running.MoveNext;
    }

    private sealed class Running<TStateMachine> : GameTask<T> where TStateMachine : IAsyncStateMachine
    {
        public Running() => MoveNext = () => StateMachine.MoveNext();

        public TStateMachine StateMachine = default!;

        public Action MoveNext { get; }
    }
}
