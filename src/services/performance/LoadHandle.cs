using Tovan.AssetModule;
using Tovan.Engine;

namespace Tovan.PerformanceMoniter;

/// <summary>A load in its caller's hands. It may be kept for ever: after the load's end it no longer reaches the pooled object.</summary>
internal sealed class LoadHandle(LoadAssetOperation operation) : ILoadAssetOperation
{
    private readonly int _life = operation.Life;

    public EngineObject? Asset => IsCurrent ? operation.Asset : null;

    public Type? AssetType => IsCurrent ? operation.AssetType : null;

    public string Location { get; } = operation.Location;

    public bool IsLoadedOrCanceled => !IsCurrent || operation.IsLoadedOrCanceled;

    public int RefCount => IsCurrent ? operation.RefCount : 0;

    private bool IsCurrent => operation.Life == _life;

    public void Release()
    {
        if (IsCurrent)
        {
            operation.Release();
        }
    }

    public void IncRef()
    {
        if (IsCurrent)
        {
            operation.IncRef();
        }
    }

    /// <summary>The callback still gets its null, at the loader's next turn.</summary>
    public void Cancel()
    {
        if (IsCurrent && !operation.IsDone)
        {
            // Cancelling takes one reference away, and the queue still needs its own.
            operation.IncRef();
            operation.Cancel();
        }
    }
}
