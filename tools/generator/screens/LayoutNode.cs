using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>One element of a layout as the game will build it: what <c>use</c> names already stands in its place.</summary>
internal sealed class LayoutNode(string kind, string name)
{
    private const string RaisesBelow = ".raises";
    private const string NameBelow = ".name";
    private const string RowTemplates = "rows";

    /// <summary>"text", "button" ...</summary>
    public string Kind => kind;

    public string Name { get; private set; } = name;

    public List<LayoutNode> Children { get; } = [];

    /// <summary>What the element tells the code that fills copies of it.</summary>
    public List<PartsHead> Parts { get; } = [];

    /// <summary>Components that are written into the element.</summary>
    public HashSet<string> Components { get; } = [];

    /// <summary>Set where a screen of its own begins, with the location of its file.</summary>
    public ScreenHead? Screen { get; set; }

    public string Location { get; set; } = "";

    /// <summary>The event that the control raises, and where that is written.</summary>
    public (string Text, Place Place)? Raises { get; private set; }

    /// <summary>The children are templates for rows.</summary>
    private bool IsList => Kind == RowTemplates;

    public static LayoutNode Read(LayoutFiles files, string file, XElement element, string usualName)
    {
        LayoutNode node;
        Place place = new(file, element);
        if (element.Name.LocalName == "use")
        {
            string of = element.Attribute("of")?.Value ?? throw place.Error("'use' needs 'of'");
            node = files.Build(of) ?? throw place.Error($"there is no layout '{of}'");
        }
        else
        {
            node = new LayoutNode(element.Name.LocalName, usualName);
        }

        node.Name = element.Attribute("name")?.Value ?? node.Name;
        node.ReadInside(files, file, element);
        return node;
    }

    /// <summary>An element below by its name or path: a child, else the only one of that name. Rows of lists and what belongs to a screen inside this one do not count.</summary>
    public LayoutNode? Find(string path, Place asker)
    {
        LayoutNode? at = this;
        foreach (string step in path.Split('/'))
        {
            LayoutNode[] near = [.. at.Children.Where(n => n.Name == step)];
            LayoutNode[] found = near.Length == 1 ? near : [.. at.Below().Where(n => n.Name == step)];
            at = found.Length < 2 ? found.FirstOrDefault() : throw asker.Error($"there are {found.Length} elements '{step}': write the way to one of them, such as 'Head/{step}'");
            if (at is null)
            {
                return null;
            }
        }

        return at;
    }

    /// <summary>This element and all that belongs to the same screen, rows of lists included.</summary>
    public IEnumerable<LayoutNode> All() => Children.Where(static c => c.Screen is null).SelectMany(static c => c.All()).Prepend(this);

    /// <summary>The screens inside this one.</summary>
    public IEnumerable<LayoutNode> Screens() => IsList ? [] : Children.SelectMany(static c => c.Screen is null ? c.Screens() : [c]);

    private void ReadInside(LayoutFiles files, string file, XElement element)
    {
        LayoutNode inside = Kind is "scroll" or "list" or "cells" ? AddContent() : this;
        foreach (XElement child in element.Elements())
        {
            string name = child.Name.LocalName;
            if (name == "into")
            {
                Inner(child.Attribute("name")?.Value ?? "", new Place(file, child)).ReadInside(files, file, child);
            }
            else if (name == PartsHead.Element)
            {
                Parts.Add(new PartsHead(file, child, Name));
            }
            else if (char.IsUpper(name[0]))
            {
                Components.Add(name);
            }
            else if (name != "option" && !ScreenHead.Kinds.Contains(name) && child.Attribute("sample") is null)
            {
                (child.Attribute("fixed") is null ? inside : this).Children.Add(Read(files, file, child, name));
            }
        }

        Place place = new(file, element);
        foreach (XAttribute attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            if (name == "raises")
            {
                Raises = (attribute.Value, place);
            }
            else if (name.EndsWith(RaisesBelow, StringComparison.Ordinal))
            {
                Inner(name[..^RaisesBelow.Length], place).Raises = (attribute.Value, place);
            }
            else if (name.EndsWith(NameBelow, StringComparison.Ordinal))
            {
                Inner(name[..^NameBelow.Length], place).Name = attribute.Value;
            }
        }
    }

    private LayoutNode Inner(string steps, Place place)
    {
        string path = steps.Replace('.', '/');
        return Find(path, place) ?? throw place.Error($"there is no '{path}' in '{Name}'");
    }

    /// <summary>What scrolls has its children in a frame of its own.</summary>
    private LayoutNode AddContent()
    {
        if (Children.Find(static c => c.Name == "Viewport") is { } known)
        {
            return known.Children[0];
        }

        LayoutNode viewport = new("box", "Viewport");
        LayoutNode content = new(Kind == "scroll" ? "col" : RowTemplates, "Content");
        viewport.Children.Add(content);
        Children.Add(viewport);
        return content;
    }

    private IEnumerable<LayoutNode> Below() =>
        IsList ? [] : Children.SelectMany(static c => c.Screen is null ? c.Below().Prepend(c) : [c]);
}
