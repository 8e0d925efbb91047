using System.Collections;
using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>One piece of work that the frame-budget loader steps once a frame. The objects are pooled: whoever holds one past its release holds somebody else's.</summary>
public abstract class AsyncOperationBase : IComparable<AsyncOperationBase>, IEnumerator, IDisposable
{
    private Action<AsyncOperationBase>? _callback;
    private Action<uint>? _priorityChangedCallback;
    private GameTaskSource<bool>? _taskCompletionSource;
    private uint _category;
    private uint _priority;
    private long _startFrameTimeMs;

    /// <summary>Runs at once when the work is done already.</summary>
    public event Action<AsyncOperationBase> Completed
    {
        add
        {
            if (IsDone)
            {
                value(this);
            }
            else
            {
                _callback += value;
            }
        }

        remove => _callback -= value;
    }

    /// <summary>Gets the category, whose queue must be sorted anew.</summary>
    public event Action<uint> PriorityChanged
    {
        add => _priorityChangedCallback += IsDone ? null : value;
        remove => _priorityChangedCallback -= value;
    }

    /// <summary>The loader has dealt with the end of the work.</summary>
    public bool IsFinished { get; private set; }

    public uint Category => _category;

    /// <summary>Within its category; higher goes first.</summary>
    public uint Priority => _priority;

    /// <summary>The loader's clock when the operation was queued.</summary>
    public long StartFrameTimeMs => _startFrameTimeMs;

    public EAsyncOperationStatus Status { get; protected set; }

    public string? Error { get; protected set; }

    /// <summary>0 to 1.</summary>
    public float Progress { get; protected set; }

    /// <summary>The loader gives it back to the pool after its end.</summary>
    public bool IsAutoReleased { get; protected set; } = true;

    public bool IsReleased { get; private set; }

    /// <summary>Changes whenever the object goes to the pool or comes from it, so that old holders can tell.</summary>
    public int Life { get; private set; }

    public bool IsDone => Status is EAsyncOperationStatus.Succeed or EAsyncOperationStatus.Failed;

    public GameTask Task
    {
        get
        {
            if (_taskCompletionSource is null)
            {
                _taskCompletionSource = new GameTaskSource<bool>();
                if (IsDone)
                {
                    _taskCompletionSource.SetResult(true);
                }
            }

            return _taskCompletionSource.Task;
        }
    }

    object? IEnumerator.Current => null;

    /// <summary>So that a routine can wait for it frame by frame.</summary>
    bool IEnumerator.MoveNext() => !IsDone;

    void IEnumerator.Reset()
    {
    }

    public void SetStart(long startFrameTimeMs)
    {
        _startFrameTimeMs = startFrameTimeMs;

        // The asset it depends on may have failed before the queue took it.
        if (!IsDone)
        {
            Status = EAsyncOperationStatus.Processing;
        }

        OnStart();
    }

    public void SetFinish()
    {
        IsFinished = true;
        Progress = 1;
        _callback?.Invoke(this);
        _taskCompletionSource?.SetResult(true);
    }

    public void SetAbort()
    {
        if (!IsDone)
        {
            Status = EAsyncOperationStatus.Failed;
            Error = "user abort";
            OnAbort();
        }
    }

    public void ClearCompletedCallback() => _callback = null;

    public void ClearPriorityChangedCallback() => _priorityChangedCallback = null;

    /// <summary>An ascending sort puts the highest priority first.</summary>
    public virtual int CompareTo(AsyncOperationBase? other) => other is null ? -1 : other._priority.CompareTo(_priority);

    public abstract void OnStart();

    public abstract void OnUpdate();

    public virtual void OnAbort()
    {
    }

    public virtual void SetPriority(uint priority)
    {
        bool isNew = _priority != priority;
        _priority = priority;
        if (isNew && !IsDone)
        {
            _priorityChangedCallback?.Invoke(_category);
        }
    }

    /// <summary>Back to the pool; a second call does nothing.</summary>
    public void Dispose()
    {
        if (IsReleased)
        {
            return;
        }

        IsReleased = true;
        Life++;
        ClearCompletedCallback();
        ClearPriorityChangedCallback();
        GameTaskSource<bool>? awaited = _taskCompletionSource;
        _taskCompletionSource = null;
        Recycle();
        awaited?.SetResult(true);
    }

    /// <summary>Drops all references and gives the object to its pool.</summary>
    protected abstract void Recycle();

    protected void Reset(uint category, uint priority, bool isAutoReleased)
    {
        Life++;
        _category = category;
        _priority = priority;
        IsAutoReleased = isAutoReleased;
        IsFinished = false;
        IsReleased = false;
        Status = EAsyncOperationStatus.None;
        Error = null;
        Progress = 0;
    }
}
