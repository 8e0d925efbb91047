using System.Numerics;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Places from three numbers, and the searches by name with which screens find their parts. Inactive objects are found as well.</summary>
public static class TransformExtensions
{
    public static void SetPosition(this Transform transform, float x, float y, float z) => transform.Position = new Vector3(x, y, z);

    public static void SetLocalPosition(this Transform transform, float x, float y, float z) => transform.LocalPosition = new Vector3(x, y, z);

    public static void SetLocalScale(this Transform transform, float x, float y, float z) => transform.LocalScale = new Vector3(x, y, z);

    /// <summary>Step by step along a path, each time to the first child of that name; the start for an empty path.</summary>
    public static Transform? FindHard(this Transform trans, string path) => path.Length == 0 ? trans : trans.Find(path);

    /// <summary>The first of that name, parents before children.</summary>
    public static Transform? FindByName(this Transform trans, string name, bool includeSelf) => Find(trans, [name], includeSelf);

    /// <summary>The first that has one of the names.</summary>
    public static Transform? FindByName(this Transform trans, string name1, string name2, bool includeSelf) => Find(trans, [name1, name2], includeSelf);

    public static Transform? FindByName(this Transform trans, string name1, string name2, string name3, bool includeSelf) => Find(trans, [name1, name2, name3], includeSelf);

    /// <summary>A direct child, or a path of names; if there is none, the same search below each child in turn.</summary>
    public static Transform? FindChildByName(this Transform trans, string childName)
    {
        if (trans.Find(childName) is { } direct)
        {
            return direct;
        }

        for (int i = 0; i < trans.ChildCount; i++)
        {
            if (trans.GetChild(i).FindChildByName(childName) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    private static Transform? Find(Transform at, ReadOnlySpan<string> names, bool includeSelf)
    {
        if (includeSelf && names.Contains(at.Name))
        {
            return at;
        }

        for (int i = 0; i < at.ChildCount; i++)
        {
            if (Find(at.GetChild(i), names, includeSelf: true) is { } found)
            {
                return found;
            }
        }

        return null;
    }
}
