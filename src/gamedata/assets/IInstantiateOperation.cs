using Tovan.Engine;

namespace Tovan.AssetModule;

/// <summary>An instantiation as its caller holds it.</summary>
public interface IInstantiateOperation
{
    SceneObject? Result { get; }

    void Cancel();

    void SetPriority(uint priority);

    void Release();
}
