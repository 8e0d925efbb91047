using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>A load as its caller holds it.</summary>
public interface ILoadAssetOperation
{
    /// <summary>Null until it is loaded, and when there is none.</summary>
    EngineObject? Asset { get; }

    Type? AssetType { get; }

    string Location { get; }

    bool IsLoadedOrCanceled { get; }

    int RefCount { get; }

    void Release();

    void Cancel();

    void IncRef();
}
