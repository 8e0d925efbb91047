using Tovan.Engine;

namespace ToDo;

/// <summary>Finds and sorts the parts of templates.</summary>
public static class ArtToolPrefab
{
    /// <summary>The first descendant of that name, depth first.</summary>
    public static Transform? FindChildRecursively(Transform? parent, string childName) => parent ? parent.FindDeep(childName) : null;

    /// <summary>Gives a child another place among its siblings.</summary>
    public static void MoveChildUp(Transform? parentObject, int indexFrom, int indexTo)
    {
        if (indexFrom < 0 || indexTo < 0)
        {
            Log.Error($"{parentObject}  索引错误！");
        }
        else if (indexFrom == indexTo)
        {
            return;
        }
        else if (parentObject && Math.Max(indexFrom, indexTo) < parentObject.ChildCount)
        {
            parentObject.GetChild(indexFrom).SiblingIndex = indexTo;
        }
        else
        {
            Log.Warning($"{parentObject}  父物体没有足够的子物体。");
        }
    }
}
