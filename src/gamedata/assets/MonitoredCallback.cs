using Tovan.Core.Pool;

namespace Tovan.AssetModule;

/// <summary>A call that waits for its share of a frame. The work itself hangs on <see cref="AsyncOperationBase.Completed"/>.</summary>
public sealed class MonitoredCallback : AsyncOperationBase, IMonitoredCallback
{
    public void Init(uint priority, bool isAutoReleased) => Reset(Category, priority, isAutoReleased);

    public override void OnStart()
    {
    }

    public override void OnUpdate()
    {
        if (!IsDone)
        {
            Status = EAsyncOperationStatus.Succeed;
        }
    }

    public void Release()
    {
        if (!IsAutoReleased)
        {
            Dispose();
        }
    }

    protected override void Recycle() => FastGenericPool<MonitoredCallback>.Release(this);
}
