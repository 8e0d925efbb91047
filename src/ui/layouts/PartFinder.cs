using Qavi;
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.UI.Parts;

/// <summary>Finds what the head of a layout names. The build has made sure that it is there.</summary>
public static class PartFinder
{
    private const string Parts = "Parts";

    public static T Find<T>(Transform root, string path) where T : Component => (T)FindComponent(FindElement(root, path), typeof(T).Name);

    /// <summary>For templates that share a class, but not all parts.</summary>
    public static T? FindAny<T>(Transform root, string path) where T : Component => Walk(root, path) is { } at ? (T)FindComponent(at.SceneObject, typeof(T).Name) : null;

    internal static SceneObject FindElement(Transform root, string path) =>
        Walk(root, path)?.SceneObject ?? throw new FormatException($"code uses '{path}', but no element has this name");

    internal static Component FindComponent(SceneObject element, string kind)
    {
        // The properties of such an element are found when its class is made.
        string name = kind.EndsWith(Parts, StringComparison.Ordinal) ? nameof(RectTransform) : kind;
        foreach (Component component in element.Components)
        {
            for (Type? type = component.GetType(); type is not null && type != typeof(Component); type = type.BaseType)
            {
                if (type.Name == name)
                {
                    return component;
                }
            }
        }

        // A box gets its panel with the first attribute that needs one; code may want to be the first.
        if (kind == nameof(TovanImage))
        {
            TovanImage panel = element.AddComponent<TovanImage>();
            panel.Colour = Colour.Clear;
            return panel;
        }

        if (kind == nameof(CanvasGroup))
        {
            return element.AddComponent<CanvasGroup>();
        }

        throw new FormatException($"'{element.Name}' has no {kind}");
    }

    /// <summary>At each step a child of that name, else the only one below.</summary>
    private static Transform? Walk(Transform root, string path)
    {
        Transform? at = root;
        foreach (string step in path == "." ? [] : path.Split('/'))
        {
            at = at is null ? null : at.Find(step) ?? Search(at, step);
        }

        return at;
    }

    /// <summary>Rows of lists are passed over, and so is what belongs to a screen inside this one.</summary>
    private static Transform? Search(Transform under, string name)
    {
        for (int i = 0; i < under.ChildCount; i++)
        {
            Transform child = under.GetChild(i);
            if (child.Name == name)
            {
                return child;
            }

            bool isClosed = child.SceneObject.GetComponent<UIBindCDETable>() is not null || under.Parent?.SceneObject.GetComponent<RecycledView>() is not null;
            if (!isClosed && Search(child, name) is { } found)
            {
                return found;
            }
        }

        return null;
    }
}
