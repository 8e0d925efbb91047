using Tovan.Engine;

namespace Tovan.SceneObjectSystem;

/// <summary>Tells those who lay out a world into which zones a thing belongs.</summary>
public sealed class SceneObjectSizeTag : Component
{
    public SceneObjectSizeEnum Size = SceneObjectSizeEnum.Big;
}
