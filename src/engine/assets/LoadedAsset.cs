namespace Tovan.Engine;

/// <summary>An asset in memory and how many handles hold it. Unloaded, it is only remembered as long as somebody else keeps it.</summary>
internal sealed class LoadedAsset(EngineObject asset)
{
    private readonly WeakReference<EngineObject> _memory = new(asset);
    private EngineObject? _hold = asset;

    public int Uses { get; set; }

    public EngineObject? Living => (_hold ?? (_memory.TryGetTarget(out EngineObject? left) ? left : null)) is { IsDestroyed: false } living ? living : null;

    public bool IsLoose => _hold is null;

    public void Loosen() => _hold = null;

    public void Hold(EngineObject living) => _hold = living;
}
