using System.Collections;
using System.Collections.Concurrent;

namespace SceneToolkit;

/// <summary>Runs work that any thread has put into its queue, once a frame, on the main thread.</summary>
public sealed class MainThreadDispatcher : MonoSingleton<MainThreadDispatcher>
{
    // Lock-free, so that queued work may even wait for a thread that is queueing itself.
    private static readonly ConcurrentQueue<Action> _executionQueue = new();

    public bool dontDestroyOnLoad { get; set; } = true;

    /// <summary>Starts a routine on this component.</summary>
    public void Enqueue(IEnumerator routine) => _executionQueue.Enqueue(() => StartRoutine(routine));

    public void Enqueue(Action action) => _executionQueue.Enqueue(action);

    /// <summary>The task ends when the action has run, and fails as it did.</summary>
    public Task EnqueueAsync(Action action)
    {
        TaskCompletionSource done = new(TaskCreationOptions.RunContinuationsAsynchronously);
        Enqueue(() =>
        {
            try
            {
                action();
                done.SetResult();
            }
            catch (Exception error)
            {
                done.SetException(error);
            }
        });
        return done.Task;
    }

    protected override bool DontDestroyOnLoad() => dontDestroyOnLoad;

    /// <summary>What an action adds runs in the same frame; after a failing one the rest waits for the next.</summary>
    protected override void OnFrame()
    {
        while (_executionQueue.TryDequeue(out Action? action))
        {
            action();
        }
    }
}
