using Tovan.AssetModule;

namespace Tovan.PerformanceMoniter;

/// <summary>A waiting call in its caller's hands; like a load's, it may be kept for ever.</summary>
internal sealed class MonitoredCallbackHandle(MonitoredCallback operation) : IMonitoredCallback
{
    private readonly int _life = operation.Life;

    public void SetPriority(uint priority)
    {
        if (operation.Life == _life)
        {
            operation.SetPriority(priority);
        }
    }

    public void Release()
    {
        if (operation.Life == _life)
        {
            operation.Release();
        }
    }
}
