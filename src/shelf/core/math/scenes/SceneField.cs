using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A scene that content refers to; the game goes by its name.</summary>
public record struct SceneField(EngineObject? SceneAsset, string SceneName)
{
    public static implicit operator string(SceneField scene) => scene.SceneName;
}
