/*
 * Answers questions about the components of a scene object and hands layer changes to its subtree;
 * the type-based add in ComponentExtensions ends here too.
 */
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Components and layers of scene objects.</summary>
public static class GameObjectExtensions
{
    public static T GetOrAddComponent<T>(SceneObject obj) where T : Component => obj.GetOrAddComponent<T>();

    /// <summary>
    /// A component that is already there comes back unchanged, and only a null lookup leads to
    /// AddComponent, so repeated calls do not pile up duplicates.
    /// </summary>
    public static Component GetOrAddComponent(SceneObject obj, Type type) => obj.GetComponent(type) is { } found ? found : obj.AddComponent(type);

    public static bool HasComponent<T>(this SceneObject obj) where T : class => obj.GetComponent<T>() is not null;

    public static bool HasComponent(this SceneObject obj, Type type) => obj.GetComponent(type) is not null;

    /// <summary>Here or above, switched-off objects included.</summary>
    public static T? GetComponentInParentHard<T>(this SceneObject obj) where T : class => obj.GetComponentInParent<T>(includeInactive: true);

    public static void SetLayerRecursively(this SceneObject obj, int layer) => obj.SetLayerInSubtree(layer);
}
