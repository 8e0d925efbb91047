/*
 * Builds the checked model of a screen, from which ScreenBases writes the base class and the
 * provider entry. Read is the way in: it sorts the names in the head into values, events and
 * components, then adds the nested screens and the events that elements raise. A component name
 * that has no fitting element, or a raised event whose argument type differs from the known one,
 * ends it with a LayoutError.
 */
namespace Tovan.Generator;

/// <summary>One screen's contract between layout and code, checked.</summary>
internal sealed class Screen
{
    /// <summary>Data values by the type that the layout writes.</summary>
    private static readonly Dictionary<string, string> s_values = new()
    {
        ["bool"] = "UIDataValueBool", ["int"] = "UIDataValueInt", ["long"] = "UIDataValueLong", ["float"] = "UIDataValueFloat", ["string"] = "UIDataValueString",
    };

    private Screen(string name, string space, ScreenHead head)
    {
        Name = name;
        Namespace = space;
        Head = head;
    }

    public string Name { get; }

    public string Namespace { get; }

    public ScreenHead Head { get; }

    public List<Bound> Components { get; } = [];

    public List<Bound> Values { get; } = [];

    public List<Bound> Children { get; } = [];

    public List<ScreenEvent> Events { get; } = [];

    public string FrameworkBase => Head.Kind switch { "panel" => "BasePanel", "view" => "BaseView", _ => "BaseComponent" };

    /// <summary>The old name of the resource, by which the game loads it.</summary>
    public string Path => $"Assets/Vantorra/Qavi/{Namespace[(Namespace.LastIndexOf('.') + 1)..]}/{Head.Folder}/{Name}.prefab";

    public static Screen Read(string name, string space, ScreenHead head, LayoutNode root)
    {
        Screen screen = new(name, space, head);
        foreach ((string type, string bound, string path, Place place) in head.Names())
        {
            if (type == "event")
            {
                // 'Zoom:bool' gives an event Zoom with a bool argument, plain 'Zoom' one without.
                // Events in the head are added before the raised ones, so they set the type that
                // AddEvent compares with.
                screen.Events.Add(bound.Split(':') is [var e, var argument] ? new ScreenEvent(e, argument) : new ScreenEvent(bound, null));
            }
            else if (s_values.TryGetValue(type, out string? value))
            {
                screen.Values.Add(new Bound(value, bound, bound));
            }
            else
            {
                // The path serves this check alone; the generated lookup goes by the name. An
                // entry under 'views' must exist too, but gets no property here: nested screens
                // get theirs from Screens() below.
                Elements.Check(root, type, path, place);
                if (type != "views")
                {
                    screen.Components.Add(new Bound(type, bound, bound));
                }
            }
        }

        foreach (LayoutNode child in root.Screens())
        {
            screen.Children.Add(new Bound(ScreenBases.ClassOf(child), "UI" + child.Name, child.Name));
        }

        foreach (LayoutNode node in root.All())
        {
            if (node.Raises is { } raises)
            {
                screen.AddEvent(node, raises.Text, raises.Place);
            }
        }

        return screen;
    }

    /// <summary>"EventOnClose", or with what a press hands over: "EventZoom true".</summary>
    private void AddEvent(LayoutNode node, string text, Place place)
    {
        string[] words = text.Split(' ', 2, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        // A written value decides first: 'EventZoom true' is bool, 'EventPick 3' is int,
        // 'EventPick left side' is string. Without one the kind of control decides, and a button,
        // for example, hands over nothing.
        string? argument = words switch
        {
            [_, "true" or "false"] => "bool",
            [_, var value] => int.TryParse(value, out _) ? "int" : "string",
            _ => node.Kind switch { "slider" => "float", "toggle" or "switch" => "bool", "input" => "string", "dropdown" => "int", _ => null },
        };
        // Several elements may raise the same event, which is kept once. They must agree on the
        // argument, since the generated handler has a single signature.
        if (Events.Find(e => e.Name == words[0]) is not { } known)
        {
            Events.Add(new ScreenEvent(words[0], argument));
        }
        else if (known.Argument != argument)
        {
            throw place.Error($"'{words[0]}' carries {known.Argument ?? "nothing"} elsewhere, but {argument ?? "nothing"} here");
        }
    }
}
