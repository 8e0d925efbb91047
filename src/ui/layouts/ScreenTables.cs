/*
 * Turns the lists in a layout's head into the entries of its UIBindCDETable. Each child element of
 * the head is one list: its name gives the kind and its words are the entries, which Add sorts
 * into events, values, views or components. Fill needs the event, data and component tables
 * already set on the table, and the scene elements below it built, because entries are looked up
 * there by path. Once the lists are read it hands the events to ScreenBinders and gathers the
 * nearest screens below.
 */
using System.Xml.Linq;
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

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
            // A null separator splits at any white space, so a list may run over several lines; a
            // blank list adds nothing.
            foreach (string word in list.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            {
                // "title=Header" gives the name "title" and the path "Header"; a plain "title"
                // serves as both.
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
            // "pick:int" declares an event with an int argument, a plain "close" one without.
            string[] parts = name.Split(':');
            AddEvent(table.EventTable!, parts[0], parts.Length > 1 ? parts[1] : null);
        }
        else if (MakeValue(kind) is { } value)
        {
            // A name listed twice keeps its last entry here, whereas AddEvent keeps the first.
            table.DataTable!.DataDic[name] = new UIData(name, value);
        }
        else
        {
            // A kind that is neither event nor value type needs an element in the scene; unless it
            // is "views", it is taken as the component to find there.
            SceneObject element = PartFinder.FindElement(table.Transform, path);
            if (kind == Views)
            {
                table.PanelSplitData.AllCreateView.Add((RectTransform)element.Transform);
            }
            else
            {
                table.ComponentTable!.AllBindDic[name] = PartFinder.FindComponent(element, kind);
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

    /// <summary>
    /// Null tells Add that the kind is not a value type, so it goes on to look for an element.
    /// </summary>
    private static UIDataValue? MakeValue(string kind) => kind switch
    {
        "bool" => new UIDataValueBool(),
        "int" => new UIDataValueInt(),
        "long" => new UIDataValueLong(),
        "float" => new UIDataValueFloat(),
        "string" => new UIDataValueString(),
        _ => null,
    };

    /// <summary>
    /// Goes down depth first and stops at the first table on each branch, so a screen inside
    /// another screen is not listed here as well. A RecycledView ends its branch, even when it sits
    /// on the starting element.
    /// </summary>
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
