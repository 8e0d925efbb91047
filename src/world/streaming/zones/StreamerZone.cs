using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.PerformanceMoniter;

namespace Tovan.WorldStreamer;

/// <summary>A zone that is one template, such as a ground tile.</summary>
public sealed class StreamerZone : BaseStreamerZone
{
    private IInstantiateOperation? _instantiateHandle;
    private IPerformanceManager? _performanceManager;
    private string? _prefabPath;

    public SceneObject? ZoneObject { get; private set; }

    public override bool IsLoaded => ZoneObject;

    public override void Load(
        string assetFullPath, string assetResPathFormat, uint category, IPerformanceManager performanceManager, Action loadCompletedCallBack, Transform parent)
    {
        _prefabPath = assetFullPath;
        _performanceManager = performanceManager;
        IInstantiateOperation? handle = null;
        handle = performanceManager.InstantiateWithCallback(
            assetFullPath,
            parent,
            worldPositionStays: true,
            instance =>
            {
                // A cancelled load reports as well, perhaps while the next one is under way.
                if (ReferenceEquals(_instantiateHandle, handle))
                {
                    _instantiateHandle = null;
                    ZoneObject = instance;
                    loadCompletedCallBack();
                }
            },
            category);
        _instantiateHandle = handle;
    }

    public override void Preload(string assetFullPath, string assetResPathFormat, IAssetsManager assetsManager, Transform parent, bool worldPositionStays)
    {
        _prefabPath = assetFullPath;
        ZoneObject = assetsManager.InstantiateSync(assetFullPath, parent, worldPositionStays);
    }

    public override void CancelLoad()
    {
        IInstantiateOperation? handle = _instantiateHandle;
        _instantiateHandle = null;
        handle?.Cancel();
    }

    public override void DestoryLoaded()
    {
        if (_prefabPath is null || _performanceManager is null)
        {
            EngineObject.Destroy(ZoneObject);
        }
        else if (ZoneObject)
        {
            _performanceManager.ReturnInstToPool(_prefabPath, ZoneObject);
        }

        ZoneObject = null;
    }

    public override string ToString() => $"StreamerZone: {{Pos=({Pos.Col} , {Pos.Row}), name={(ZoneObject ? ZoneObject.Name : "")}}}";
}
