/*
 * Lets calls on a scene object, or on a component of one, be chained: the switches and layer
 * setters return what they were called on, in its own type. They find the object through Of, so
 * calling them on a component changes its whole object. The destroying methods likewise end the
 * component's object and not just the component, and the graceful ones skip a component that no
 * longer exists.
 */
using System.Diagnostics.CodeAnalysis;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Chainable switches, layers, components and ends for scene objects and components alike.</summary>
public static class GameObjectExtension
{
    public static T Show<T>(this T self) where T : EngineObject
    {
        Of(self).SetActive(true);
        return self;
    }

    public static T Hide<T>(this T self) where T : EngineObject
    {
        Of(self).SetActive(false);
        return self;
    }

    public static T Layer<T>(this T self, int layer) where T : EngineObject
    {
        Of(self).Layer = layer;
        return self;
    }

    public static T Layer<T>(this T self, string layerName) where T : EngineObject => self.Layer(Layers.Number(layerName));

    /// <summary>
    /// Tests the bit whose number is the layer: layer 3 in mask 8 gives (8 &gt;&gt; 3) &amp; 1 = 1,
    /// so true; layer 2 gives 2 &amp; 1 = 0, so false.
    /// </summary>
    public static bool IsInLayerMask(this EngineObject self, int layerMask) => LayerMaskUtility.IsInLayerMask(Of(self).Layer, layerMask);

    public static T GetOrAddComponent<T>(this Component self) where T : Component => self.SceneObject.GetOrAddComponent<T>();

    /// <summary>
    /// AddComponent runs only when GetComponent returned null.
    /// </summary>
    public static Component GetOrAddComponent(this SceneObject self, Type type) => self.GetComponent(type) is { } found ? found : self.AddComponent(type);

    /// <summary>Here or below, switched-off objects left out.</summary>
    public static bool TryGetComponentInChildren<T>(this Component self, [NotNullWhen(true)] out T? component) where T : class =>
        (component = self.SceneObject.GetComponentInChildren<T>()) is not null;

    public static void DestroyGameObj(this Component self) => EngineObject.Destroy(self.SceneObject);

    /// <summary>Only when it still exists.</summary>
    public static void DestroyGameObjGracefully(this Component? self)
    {
        if (self)
        {
            EngineObject.Destroy(self.SceneObject);
        }
    }

    /// <param name="self">Any component of the object.</param>
    /// <param name="delay">Seconds.</param>
    public static T DestroyGameObjAfterDelay<T>(this T self, float delay) where T : Component
    {
        EngineObject.Destroy(self.SceneObject, delay);
        return self;
    }

    /// <summary>Only when it still exists.</summary>
    public static T DestroyGameObjAfterDelayGracefully<T>(this T self, float delay) where T : Component => self ? self.DestroyGameObjAfterDelay(delay) : self;

    /// <summary>
    /// What is not a SceneObject must be a Component, or the cast throws; null passes the cast and
    /// throws on reading SceneObject.
    /// </summary>
    private static SceneObject Of(EngineObject self) => self as SceneObject ?? ((Component)self).SceneObject;
}
