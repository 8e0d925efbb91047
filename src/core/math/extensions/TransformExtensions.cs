using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Moves nodes along one axis and finds their kin in the tree.</summary>
public static class TransformExtensions
{
    public static T? GetSafe<T>(this T[]? array, int index) => array is not null && (uint)index < (uint)array.Length ? array[index] : default;

    public static void SetGlobalX(this Transform transform, float value) => transform.Position = transform.Position with { X = value };

    public static void SetGlobalY(this Transform transform, float value) => transform.Position = transform.Position with { Y = value };

    public static void SetGlobalZ(this Transform transform, float value) => transform.Position = transform.Position with { Z = value };

    public static void SetLocalX(this Transform transform, float value) => transform.LocalPosition = transform.LocalPosition with { X = value };

    public static void SetLocalY(this Transform transform, float value) => transform.LocalPosition = transform.LocalPosition with { Y = value };

    public static void SetLocalZ(this Transform transform, float value) => transform.LocalPosition = transform.LocalPosition with { Z = value };

    /// <summary>Whether the node stands anywhere below <paramref name="parent"/>.</summary>
    public static bool CheckParent(this Transform? tr, Transform? parent) => tr && parent && tr != parent && tr.IsChildOf(parent);

    /// <summary>The component on the highest ancestor that has one; the node itself is left out.</summary>
    public static T? GetTopmostParentComponent<T>(this Transform? tr) where T : class
    {
        T? topmost = null;
        for (Transform? at = tr ? tr.Parent : null; at; at = at.Parent)
        {
            if (at.GetComponent<T>() is { } found)
            {
                topmost = found;
            }
        }

        return topmost;
    }

    /// <summary>The lowest height in the world; 0 without any node.</summary>
    public static float GetPosYLowest(this Transform[]? transforms) => transforms.GetTranYLowest() is { } lowest ? lowest.Position.Y : 0;

    /// <summary>The first of the lowest nodes.</summary>
    public static Transform? GetTranYLowest(this Transform[]? transforms)
    {
        Transform? lowest = null;
        foreach (Transform transform in transforms ?? [])
        {
            if (lowest is null || transform.Position.Y < lowest.Position.Y)
            {
                lowest = transform;
            }
        }

        return lowest;
    }

    public static void ChangeLayersRecursively(this Transform transform, int layerIndex) => transform.SceneObject.SetLayerInSubtree(layerIndex);

    /// <summary>The names from the root down, such as "Car/Wheels/LF".</summary>
    public static string GetPathInScene(this Transform transform)
    {
        string path = transform.Name;
        for (Transform? at = transform.Parent; at; at = at.Parent)
        {
            path = at.Name + "/" + path;
        }

        return path;
    }

    /// <summary>The path of its object, then the component's type.</summary>
    public static string GetComponentPathInScene(this Component component) =>
        component.Transform.GetPathInScene() + "/" + component.GetType().Name;
}
