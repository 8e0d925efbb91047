/*
 * Searches components and objects by class, name or tag, within one object, down its subtree, up
 * its ancestors or across the loaded scenes. The wider searches rest on the narrow ones:
 * scene-wide calls walk the roots of each loaded scene and descend recursively, and each visited
 * object answers from its own component list. Switched-off objects are left out unless
 * includeInactive is set; searches by name and tag have no such choice. Single results are null
 * when nothing fits, and the list-filling methods append without clearing.
 */
namespace Tovan.Engine;

/// <summary>Finding components and objects. The order is stable: own components as added, then the children in their order.</summary>
public sealed partial class SceneObject
{
    /// <summary>The first component of a class, a base class or an interface; null when there is none.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (Component component in _components)
        {
            // The destroyed test is needed because a type pattern does not see destruction, and
            // Forget leaves components in the list while their object is being destroyed. One that
            // is merely marked as dying is still found.
            if (component is T found && !component.IsDestroyed)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>
    /// For a class known only at run time; the same order and the same skipping of destroyed
    /// components as in the generic form.
    /// </summary>
    public Component? GetComponent(Type type)
    {
        foreach (Component component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
            {
                return component;
            }
        }

        return null;
    }

    /// <summary>
    /// A plain null test is enough here, since GetComponent has already passed over destroyed
    /// components.
    /// </summary>
    public bool TryGetComponent<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? component) where T : class =>
        (component = GetComponent<T>()) is not null;

    /// <summary>
    /// Appends to what the list already holds, which lets the subtree and parent searches gather
    /// from many objects into one list. A caller that reuses a list has to clear it first.
    /// </summary>
    public void GetComponents<T>(List<T> into) where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T found && !component.IsDestroyed)
            {
                into.Add(found);
            }
        }
    }

    public T[] GetComponents<T>() where T : class
    {
        List<T> found = [];
        GetComponents(found);
        return [.. found];
    }

    /// <summary>Here or below, depth first. Without <paramref name="includeInactive"/> switched-off subtrees are passed over.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        // Nothing below an inactive object is active, so the whole branch can be dropped here.
        // Templates are never active, as they are outside the world: searching one needs
        // includeInactive.
        if (!includeInactive && !ActiveInHierarchy)
        {
            return null;
        }

        if (GetComponent<T>() is { } own)
        {
            return own;
        }

        // Each child's subtree is finished before the next child: with children A and B, and A1
        // below A, the order is this object, A, A1, B.
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).SceneObject.GetComponentInChildren<T>(includeInactive) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    public void GetComponentsInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
        {
            return;
        }

        // Own components go in before those of the children, so the first entry added is the one
        // GetComponentInChildren would return.
        GetComponents(into);
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).SceneObject.GetComponentsInChildren(into, includeInactive);
        }
    }

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        GetComponentsInChildren(found, includeInactive);
        return [.. found];
    }

    /// <summary>Here or above, nearest first.</summary>
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            // An inactive object is skipped but the climb goes on, because its ancestors may be
            // active. From a switched-off child of an active parent, the child's own component is
            // passed over and the parent's is returned.
            if ((includeInactive || at.SceneObject.ActiveInHierarchy) && at.SceneObject.GetComponent<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Here and above, nearest first: the last one found is the topmost.</summary>
    public void GetComponentsInParent<T>(List<T> into, bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            if (includeInactive || at.SceneObject.ActiveInHierarchy)
            {
                at.SceneObject.GetComponents(into);
            }
        }
    }

    /// <summary>An ACTIVE object of the loaded scenes by its exact name; with slashes, by its path from a root.</summary>
    public static SceneObject? Find(string name)
    {
        // With several matches the first wins, by order of scenes, then of roots, then depth first
        // within a root.
        foreach (Scene scene in Scenes.Loaded)
        {
            foreach (SceneObject root in scene.Roots)
            {
                if (Find(root, name) is { } found)
                {
                    return found;
                }
            }
        }

        return null;
    }

    /// <summary>The active object of that name, or a new root of the active scene.</summary>
    public static SceneObject FindOrCreate(string name) => Find(name) ?? new SceneObject(name);

    public static SceneObject? FindWithTag(string tag)
    {
        foreach (Scene scene in Scenes.Loaded)
        {
            foreach (SceneObject root in scene.Roots)
            {
                // The tag travels as an argument so that the static lambda captures nothing. As
                // with names, First cuts off inactive branches.
                if (First(root, tag, static (o, t) => o.Tag == t) is { } found)
                {
                    return found;
                }
            }
        }

        return null;
    }

    /// <summary>The first component of a class in the loaded scenes.</summary>
    public static T? FindComponent<T>(bool includeInactive = false) where T : class
    {
        foreach (Scene scene in Scenes.Loaded)
        {
            foreach (SceneObject root in scene.Roots)
            {
                if (root.GetComponentInChildren<T>(includeInactive) is { } found)
                {
                    return found;
                }
            }
        }

        return null;
    }

    public static T[] FindComponents<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        foreach (Scene scene in Scenes.Loaded)
        {
            foreach (SceneObject root in scene.Roots)
            {
                // One list is handed through all roots, so the results keep the order of scenes
                // and roots.
                root.GetComponentsInChildren(found, includeInactive);
            }
        }

        return [.. found];
    }

    private static SceneObject? Find(SceneObject root, string name)
    {
        int slash = name.IndexOf('/');
        if (slash < 0)
        {
            // Without a slash the name may belong to any active object in the tree, not just to
            // the root.
            return First(root, name, static (o, n) => o.Name == n);
        }

        // A path has to begin with the root's own name: for "A/B/C" the root must be called A, and
        // "B/C" is then looked up from its transform. A leading slash makes the first part empty,
        // which fits only a root with an empty name.
        if (!root.ActiveInHierarchy || !name.AsSpan(0, slash).SequenceEqual(root.Name))
        {
            return null;
        }

        // The object at the end of the path must be active in the hierarchy, which also rules out
        // a switched-off object on the way. If it is not, this root gives null and the caller
        // tries the next one.
        return root.Transform.Find(name[(slash + 1)..]) is { } below && below.SceneObject.ActiveInHierarchy ? below.SceneObject : null;
    }

    /// <summary>
    /// Depth first, testing an object before its children. The text is passed down unchanged, so
    /// one walk serves both names and tags.
    /// </summary>
    private static SceneObject? First(SceneObject from, string text, Func<SceneObject, string, bool> fits)
    {
        if (!from.ActiveInHierarchy)
        {
            return null;
        }

        if (fits(from, text))
        {
            return from;
        }

        for (int i = 0; i < from.Transform.ChildCount; i++)
        {
            if (First(from.Transform.GetChild(i).SceneObject, text, fits) is { } found)
            {
                return found;
            }
        }

        return null;
    }
}
