using System.Xml.Linq;
using Qavi;
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.UI.Layouts;

/// <summary>Fills the tables of a screen from the lists of names at the top of its layout.</summary>
internal static class ScreenTables
{
    private const string Views = "views";
    private const string Event = "event";

    public static void Fill(UIBindCDETable table, XElement head)
    {
        foreach (XElement list in head.Elements())
        {
            string kind = list.Name.LocalName;
            foreach (string word in list.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            {
                string[] parts = word.Split('=');
                Add(table, kind, parts[0], parts[^1]);
            }
        }

        ScreenBinders.AddEvents(table.Transform, table.EventTable!);
        AddScreensBelow(table.Transform, table);
    }

    private static void Add(UIBindCDETable table, string kind, string name, string path)
    {
        if (kind == Event)
        {
            string[] parts = name.Split(':');
            AddEvent(table.EventTable!, parts[0], parts.Length > 1 ? parts[1] : null);
        }
        else if (MakeValue(kind) is { } value)
        {
            table.DataTable!.DataDic[name] = new UIData(name, value);
        }
        else
        {
            SceneObject element = Find(table.Transform, path);
            if (kind == Views)
            {
                table.PanelSplitData.AllCreateView.Add((RectTransform)element.Transform);
            }
            else
            {
                table.ComponentTable!.AllBindDic[name] = FindComponent(element, kind);
            }
        }
    }

    private static void AddEvent(UIBindEventTable table, string name, string? argument) =>
        table.EventDic.TryAdd(name, argument switch
        {
            null => new UIEventP0(name),
            "bool" => new UIEventP1<bool>(name),
            "int" => new UIEventP1<int>(name),
            "float" => new UIEventP1<float>(name),
            "string" => new UIEventP1<string>(name),
            _ => throw new FormatException($"an event cannot carry a '{argument}'"),
        });

    private static UIDataValue? MakeValue(string kind) => kind switch
    {
        "bool" => new UIDataValueBool(),
        "int" => new UIDataValueInt(),
        "long" => new UIDataValueLong(),
        "float" => new UIDataValueFloat(),
        "string" => new UIDataValueString(),
        _ => null,
    };

    /// <summary>A child of that name, else the only one below. The build has made sure that there is one.</summary>
    private static SceneObject Find(Transform root, string path)
    {
        Transform? at = root;
        foreach (string step in path == "." ? [] : path.Split('/'))
        {
            at = at is null ? null : at.Find(step) ?? Search(at, step);
        }

        return at is null ? throw new FormatException($"code uses '{path}', but no element has this name") : at.SceneObject;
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

    private static Component FindComponent(SceneObject element, string kind)
    {
        foreach (Component component in element.Components)
        {
            for (Type? type = component.GetType(); type is not null && type != typeof(Component); type = type.BaseType)
            {
                if (type.Name == kind)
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

    private static void AddScreensBelow(Transform under, UIBindCDETable table)
    {
        if (under.SceneObject.GetComponent<RecycledView>() is not null)
        {
            return;
        }

        for (int i = 0; i < under.ChildCount; i++)
        {
            Transform child = under.GetChild(i);
            if (child.SceneObject.GetComponent<UIBindCDETable>() is { } screen)
            {
                table.AllChildCdeTable.Add(screen);
            }
            else
            {
                AddScreensBelow(child, table);
            }
        }
    }
}
