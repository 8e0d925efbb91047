using Tovan.Engine;

namespace Tovan.Core.Extends;

/// <summary>Finds objects by name, or makes them.</summary>
public static class GameObjectHelper
{
    public static SceneObject FindOrCreateGameObject(string name) => SceneObject.Find(name) is { } found ? found : new SceneObject(name);
}
