using Tovan.Engine;

namespace QaviFramework;

/// <summary>Asks the object of a component for others.</summary>
public static class ComponentExtensions
{
    // Not chainable: the core has the same two as extensions.
    public static T GetOrAddComponent<T>(Component obj) where T : Component => obj.SceneObject.GetOrAddComponent<T>();

    public static Component GetOrAddComponent(Component obj, Type type) => GameObjectExtensions.GetOrAddComponent(obj.SceneObject, type);

    /// <summary>What code adds is never saved, so this is the same.</summary>
    public static T GetOrAddComponentDontSave<T>(this Component obj) where T : Component => obj.SceneObject.GetOrAddComponent<T>();

    public static bool HasComponent<T>(this Component obj) where T : class => obj.SceneObject.HasComponent<T>();

    public static bool HasComponent(this Component obj, Type type) => obj.SceneObject.HasComponent(type);

    /// <summary>Here or above, switched-off objects included.</summary>
    public static T? GetComponentInParentHard<T>(this Component obj) where T : class => obj.SceneObject.GetComponentInParentHard<T>();
}
