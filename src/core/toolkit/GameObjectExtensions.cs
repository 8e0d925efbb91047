/*
 * Builds a slash-separated path by starting with the object's own name and putting each ancestor's
 * name before it, up to the root.
 */
using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Names scene objects by where they are.</summary>
public static class GameObjectExtensions
{
    /// <summary>"Root/Car/Wheel".</summary>
    public static string FullPath(this SceneObject sceneObject)
    {
        string path = sceneObject.Name;
        for (Transform? at = sceneObject.Transform.Parent; at is not null; at = at.Parent)
        {
            path = at.Name + "/" + path;
        }

        return path;
    }
}
