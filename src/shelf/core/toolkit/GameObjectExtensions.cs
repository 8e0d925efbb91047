using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace SceneToolkit;

/// <summary>Names scene objects by where they are.</summary>
public static class GameObjectExtensions
{
    /// <summary>"Root/Car/Wheel".</summary>
    public static string FullPath(this SceneObject sceneObject) => sceneObject.Transform.GetPathInScene();
}
