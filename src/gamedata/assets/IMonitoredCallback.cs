namespace Tovan.AssetModule;

/// <summary>A call that waits for its share of a frame, as its caller holds it.</summary>
public interface IMonitoredCallback
{
    void SetPriority(uint priority);

    void Release();
}
