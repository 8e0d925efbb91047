using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Short histories, switches of scene objects and angles, for code that does its bookkeeping in one line.</summary>
public static partial class OtherExtensions
{
    /// <summary>Drops the oldest entry and puts the new one into the last place.</summary>
    public static bool AddObj_ConstantLength<T>(this T[]? array, T obj)
    {
        if (array.IsNullOrEmpty())
        {
            return false;
        }

        array.AsSpan(1).CopyTo(array);
        array[^1] = obj;
        return true;
    }

    /// <summary>Appends, and keeps at most <paramref name="count"/> entries.</summary>
    public static bool AddObj_ConstantLength<T>(this List<T>? list, T obj, int count)
    {
        if (list is null || count < 1)
        {
            return false;
        }

        if (list.Count >= count)
        {
            list.RemoveRange(0, list.Count - count + 1);
        }

        list.Add(obj);
        return true;
    }

    /// <summary>Appends, and keeps at most <paramref name="count"/> entries.</summary>
    public static bool AddObj_ConstantLength<T>(this LinkedList<T>? list, T obj, int count)
    {
        if (list is null || count < 1)
        {
            return false;
        }

        while (list.Count >= count)
        {
            list.RemoveFirst();
        }

        list.AddLast(obj);
        return true;
    }

    /// <summary>An entry of an array or a list; negative indices count from the end, and what lies beyond either end gives that end.</summary>
    public static T? GetObj_InverseIndex<T>(this IReadOnlyList<T>? items, int index)
    {
        if (items.IsNullOrEmpty())
        {
            return default;
        }

        int fromStart = index < 0 ? index + items.Count : index;
        return items[Math.Clamp(fromStart, 0, items.Count - 1)];
    }

    public static bool IsNullOrEmpty([System.Diagnostics.CodeAnalysis.NotNullWhen(false)] this string? text) => string.IsNullOrEmpty(text);

    /// <summary>For arrays, lists, maps, queues and stacks.</summary>
    public static bool IsNullOrEmpty<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(false)] this IReadOnlyCollection<T>? items) =>
        items is null || items.Count == 0;

    /// <summary>Switches the component's object, if both still exist.</summary>
    public static void SetActive(this Component? component, bool value)
    {
        if (component && component.SceneObject)
        {
            component.SceneObject.SetActive(value);
        }
    }

    public static void SetLayerRecursively(this SceneObject sceneObject, int layer) => sceneObject.SetLayerInSubtree(layer);

    /// <summary>Each angle in -180..180.</summary>
    public static Vector3 ToEul(this Vector3 euler) => new(Wrap(euler.X), Wrap(euler.Y), Wrap(euler.Z));

    public static Vector3 ToEul(this Quaternion rotation) => ArtTool.QuaternionToEuler(rotation).ToEul();

    public static Quaternion ToQua(this Vector3 euler) => ArtTool.EulerToQuaternion(euler);

    private static float Wrap(float angle) => angle switch
    {
        > 180 => angle - 360 * MathF.Ceiling((angle - 180) / 360),
        < -180 => angle + 360 * MathF.Ceiling((-180 - angle) / 360),
        _ => angle,
    };
}
