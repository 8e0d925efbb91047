using Tovan.Engine;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Something that has plants drawn.</summary>
public abstract class FoliageRenderDataProvider
{
    public abstract string GetProviderKey();

    public virtual GameTask<bool> Prepare() => GameTask.FromResult(true);

    /// <summary>Once a frame while plants are drawn.</summary>
    public virtual void Update(float deltaTime)
    {
    }

    public virtual void OnClean()
    {
    }
}
