namespace Tovan.Engine;

/// <summary>Whether a scene replaces all others or joins them.</summary>
public enum SceneLoadMode
{
    Single = 0,
    Additive = 1,
}
