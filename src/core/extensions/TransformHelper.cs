using Tovan.Engine;

namespace Tovan.Core.Extends;

/// <summary>Switching and finding that forgives what does not exist.</summary>
public static class TransformHelper
{
    /// <summary>Switches the component's object, and only when that changes something.</summary>
    public static void SetActive(this Component? obj, bool value)
    {
        if (obj && obj.SceneObject && obj.SceneObject.ActiveSelf != value)
        {
            obj.SceneObject.SetActive(value);
        }
    }

    public static T? GetComponentFromChild<T>(this Transform? parent, string child) where T : class =>
        parent && parent.Find(child) is { } found ? found.GetComponent<T>() : null;

    /// <summary>Keeps z.</summary>
    public static T Position<T>(T self, float x, float y) where T : Component => TransformExtension.Position(self, x, y);
}
