using System.Xml.Linq;

namespace Tovan.Engine.Content;

/// <summary>One object element while it is being read: what a builder sees of it.</summary>
public sealed class ContentNode
{
    private readonly HashSet<string> _taken = [];

    internal ContentNode(ContentReader reader, XElement element, SceneObject target)
    {
        Reader = reader;
        Element = element;
        Object = target;
        ChildrenUnder = target;
    }

    public ContentReader Reader { get; }

    internal bool IsTextTaken { get; private set; }

    public XElement Element { get; }

    public SceneObject Object { get; }

    /// <summary>Where child elements go; a builder with an inner frame of its own points to that.</summary>
    public SceneObject ChildrenUnder { get; set; }

    /// <summary>Adds a component without any callback. Attributes of the element that nobody takes set its members.</summary>
    public T Add<T>() where T : Component => (T)Object.Attach(ContentElements.ClassFor(typeof(T)));

    /// <summary>An object below, for builders that make more than one.</summary>
    public SceneObject AddObject(string name, SceneObject? under = null, bool isRect = false) =>
        ContentReader.Place(ContentElements.NewObject(name, isRect), under ? under : Object);

    /// <summary>Reads an attribute and keeps the reader from using it again; null when it is not there.</summary>
    public string? Take(string attribute)
    {
        _taken.Add(attribute);
        return Element.Attribute(attribute)?.Value;
    }

    public T Take<T>(string attribute, T otherwise) => Take(attribute) is { } text ? ContentValues.Parse<T>(text) : otherwise;

    /// <summary>Reads what is written between the element's tags, beside its children; null when there is nothing.</summary>
    public string? TakeText()
    {
        IsTextTaken = true;
        return string.Concat(Element.Nodes().OfType<XText>().Select(static t => t.Value)).Trim() is { Length: > 0 } text ? text : null;
    }

    /// <summary>Runs once the whole file is built, when nodes can be found by path.</summary>
    public void WhenBuilt(Action action) => Reader.WhenBuilt(Element, action);

    /// <summary>Runs when all attributes are set as well, those for inner elements included.</summary>
    public void AtEnd(Action action) => Reader.AtEnd(Element, action);

    internal bool IsTaken(string attribute) => _taken.Contains(attribute);
}
