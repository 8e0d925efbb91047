/*
 * Builds objects in a first pass and fills them in a second. ReadObject and ReadUse make or copy
 * an object, then ReadInside goes through its attributes and children and calls them again for
 * inner elements. Component members are only queued there, because they may name nodes that stand
 * further down in the file. Finish then runs the queue, the end actions and OnFilled, in this
 * order, so an entry point has to call it after reading. Builders and queued actions run through
 * Try, which turns an exception into a counted and logged fault and lets the rest go on.
 */
using System.Collections;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Tovan.Engine.Content;

/// <summary>Builds scene objects from a content file: lower-case elements are objects, capitalised ones components, attributes fields.</summary>
/// <remarks>What cannot be read is logged with file and line and left out; the rest is built.</remarks>
public sealed class ContentReader
{
    private readonly string _file;
    /// <summary>
    /// Finish goes through this by index, so an action that runs from it may add more, as ReadInto
    /// does.
    /// </summary>
    private readonly List<(XObject Place, Action Action)> _whenBuilt = [];
    /// <summary>
    /// An action in here must not queue more: Finish is past the first list by then, and it goes
    /// through this one with foreach, which throws when the list grows.
    /// </summary>
    private readonly List<(XObject Place, Action Action)> _atEnd = [];
    /// <summary>
    /// In file order. The first one is where '#Row' and, outside a scene, paths with a leading
    /// slash are looked up. Finish reaches the components to call OnFilled on through this list
    /// alone.
    /// </summary>
    private readonly List<SceneObject> _roots = [];
    /// <summary>
    /// Decides how FindNode reads a leading slash: in a scene the first step names one of several
    /// roots.
    /// </summary>
    private bool _isScene;

    private ContentReader(string file)
    {
        _file = file;
        GameAssemblies.InstallParts();
    }

    /// <summary>Elements marked <c>sample="true"</c> are for looking at a layout alone; the game leaves them out.</summary>
    public static bool KeepsSamples { get; set; }

    /// <summary>How many faults the file had.</summary>
    public int Problems { get; private set; }

    /// <summary>The tree of a file whose outermost element is <c>template</c>; null when the file is broken as a whole.</summary>
    public static Template? ReadTemplate(string xml, string file)
    {
        ContentReader reader = new(file);
        if (reader.Parse(xml) is not { } top)
        {
            return null;
        }

        if (top.Name.LocalName == "scene")
        {
            reader.Report(top, "a scene cannot serve as a template");
            return null;
        }

        // A newly made root is called after the file until a name attribute changes it:
        // 'Cars/Wheel.xml' gives 'Wheel'. The result is null when the outermost element cannot be
        // made; faults further in are reported and still leave a template.
        SceneObject? root = reader.ReadObject(top, null, Path.GetFileNameWithoutExtension(file));
        reader.Finish();
        return root is null ? null : new Template(root);
    }

    /// <summary>Fills a template with samples before its first copy: attributes and elements as on a <c>use</c>, and <c>of="#Row"</c> for a copy of an element that it has.</summary>
    public static void AddSamples(Template template, string xml, string file)
    {
        ContentReader reader = new(file);
        if (reader.Parse(xml) is { } top)
        {
            // The existing root has to be in the list before reading, so that '#Row' and '/Hull'
            // are looked up in the template. The outermost element makes no object here; its
            // attributes and children go straight to that root.
            reader._roots.Add(template.Root);
            reader.ReadInside(new ContentNode(reader, top, template.Root), mergeComponents: true);
            reader.Finish();
        }
    }

    /// <summary>The roots of a file whose outermost element is <c>scene</c>, or the one root of a template; not yet in the world.</summary>
    public static IReadOnlyList<SceneObject>? ReadScene(string xml, string file)
    {
        ContentReader reader = new(file);
        if (reader.Parse(xml) is not { } top)
        {
            return null;
        }

        // The scene element itself makes no object: each of its children becomes a root. With any
        // other outermost element, that element is the only root.
        reader._isScene = top.Name.LocalName == "scene";
        foreach (XElement element in reader._isScene ? top.Elements() : [top])
        {
            reader.ReadObject(element, null, null);
        }

        reader.Finish();
        return reader._roots;
    }

    /// <summary>Logs a fault at its place.</summary>
    public void Report(XObject place, string problem)
    {
        Problems++;
        Log.Error($"{_file}({((IXmlLineInfo)place).LineNumber}): {problem}.");
    }

    internal static SceneObject Place(SceneObject child, SceneObject under)
    {
        // A child starts on the layer of its parent. A layer attribute is read later and so still
        // wins; ReadUse puts back the layer of a copy.
        child.Layer = under.Layer;
        child.Transform.Place(under.Transform);
        return child;
    }

    internal void WhenBuilt(XObject place, Action action) => _whenBuilt.Add((place, action));

    internal void AtEnd(XObject place, Action action) => _atEnd.Add((place, action));

    private XElement? Parse(string xml)
    {
        try
        {
            // Line numbers are kept only when asked for, and Report depends on them.
            return XDocument.Parse(xml, LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException error)
        {
            // There is no element to give to Report, so the fault is counted and logged here with
            // the line from the exception. Only this failure, which loses the whole file, is noted
            // with Assets as damage.
            Problems++;
            Log.Error($"{_file}({error.LineNumber}): {error.Message}");
            Assets.NoteDamaged($"{_file}, line {error.LineNumber}");
            return null;
        }
    }

    private void Finish()
    {
        // Fields come last, when every node stands there to be found. The list may grow meanwhile.
        for (int i = 0; i < _whenBuilt.Count; i++)
        {
            Try(_whenBuilt[i].Place, _whenBuilt[i].Action);
        }

        // These may rely on the members being set, those from 'into' elements included, because
        // the first list has run to its end.
        foreach ((XObject place, Action action) in _atEnd)
        {
            Try(place, action);
        }

        // OnFilled comes after both lists, so a component sees its final values. Inactive objects
        // are included, since a file can switch them off with 'active'.
        foreach (SceneObject root in _roots)
        {
            foreach (IContentFilled filled in root.GetComponentsInChildren<IContentFilled>(includeInactive: true))
            {
                Guard.Run(filled, static f => f.OnFilled());
            }
        }
    }

    private void Try(XObject place, Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            // A setter called by reflection has its exception wrapped, and the wrapper's message
            // says nothing about the cause.
            Exception cause = error is TargetInvocationException { InnerException: { } inner } ? inner : error;
            Report(place, place is XAttribute attribute ? $"{attribute.Name.LocalName}: {cause.Message}" : cause.Message);
        }
    }

    /// <summary>
    /// Makes the object of one element with everything inside it. An unknown element gives null
    /// after a report, and its children are then not read.
    /// </summary>
    private SceneObject? ReadObject(XElement element, SceneObject? parent, string? usualName)
    {
        string name = element.Name.LocalName;
        if (name == "use")
        {
            return ReadUse(element, parent);
        }

        (Action<ContentNode> Build, bool IsRect) kind = default;
        // A 'template' has no registered builder, so kind stays at its default and Build is null
        // further down.
        if (name != "template" && !ContentElements.TryGet(name, out kind))
        {
            Report(element, element.Parent is { Name.LocalName: "text" }
                ? $"there is no element '{name}'; a tag inside a text begins with &lt; as in &lt;b>"
                : $"there is no element '{name}'");
            return null;
        }

        bool isRect = kind.IsRect || element.Attribute("rect") is { Value: "true" };
        SceneObject made = ContentElements.NewObject(usualName ?? name, isRect);
        // The object enters the tree before its builder runs, so that builder and children find it
        // in place and on the parent's layer.
        Enter(made, parent);
        ContentNode node = new(this, element, made);
        // Marks the attribute as used; ReadInside would otherwise look for a member called 'rect'.
        node.Take("rect");
        if (kind.Build is not null)
        {
            // When the builder fails, the object stays, and its attributes and children are still
            // read.
            Try(element, () => kind.Build(node));
        }

        ReadInside(node, mergeComponents: false);
        return made;
    }

    private SceneObject? ReadUse(XElement element, SceneObject? parent)
    {
        string location = element.Attribute("of")?.Value ?? "";
        // '#Row' looks for 'Row' below the first root as far as it is built, so in the same file
        // the element must stand before its use. Any other location names a template file.
        SceneObject? original = location.StartsWith('#') ? _roots[0].Transform.FindDeep(location[1..])?.SceneObject : Assets.Load<Template>(location)?.Root;
        if (original is null)
        {
            Report(element, $"there is no template '{location}'");
            return null;
        }

        SceneObject copy = Cloner.Clone(original);
        copy.Name = original.Name;
        // Enter gives the copy the layer of its parent. With an original on layer 5 under a parent
        // on layer 0 the copy would end on 0, so its own layer is put back afterwards.
        int layer = copy.Layer;
        Enter(copy, parent);
        copy.Layer = layer;
        ContentNode node = new(this, element, copy);
        node.Take("of");
        // Merging lets a component element change the one that came with the copy instead of
        // adding a second.
        ReadInside(node, mergeComponents: true);
        return copy;
    }

    private void Enter(SceneObject made, SceneObject? parent)
    {
        if (parent is not null)
        {
            Place(made, parent);
        }
        else
        {
            _roots.Add(made);
        }
    }

    private void ReadInside(ContentNode node, bool mergeComponents)
    {
        // Text belongs to a builder that has called TakeText. Otherwise anything but white space
        // is reported, and reading goes on.
        if (!node.IsTextTaken && node.TakeText() is { } text)
        {
            Report(node.Element, $"'{text}' stands in no 'text' element");
        }

        // Attributes go before children, so that a name is already set when an inner 'use'
        // searches for it.
        foreach (XAttribute attribute in node.Element.Attributes())
        {
            if (!node.IsTaken(attribute.Name.LocalName))
            {
                ReadObjectAttribute(node, attribute);
            }
        }

        foreach (XElement child in node.Element.Elements())
        {
            // The first letter decides before any lookup: a capital means a component, so an
            // object or note registered with a capital would not be reached from here.
            if (char.IsUpper(child.Name.LocalName[0]))
            {
                ReadComponent(node, child, mergeComponents);
            }
            else if (child.Name.LocalName == "into")
            {
                // At the end: earlier the copy has not got its own names yet.
                WhenBuilt(child, () => ReadInto(node, child));
            }
            else if (ContentElements.Note(child.Name.LocalName) is { } read)
            {
                Try(child, () => read(node, child));
            }
            else if (KeepsSamples || child.Attribute("sample") is null)
            {
                // Beside the rows of a list something may stand still.
                SceneObject under = child.Attribute("fixed") is null ? node.ChildrenUnder : node.Object;
                // The same element is read once per copy, so times='3' gives three siblings and
                // times='0' none.
                int times = child.Attribute("times") is { } count ? ContentValues.Parse<int>(count.Value) : 1;
                for (int i = 0; i < times; i++)
                {
                    ReadObject(child, under, null);
                }
            }
        }
    }

    /// <summary>Changes an inner element of a copy and adds to it.</summary>
    private void ReadInto(ContentNode node, XElement element)
    {
        // Runs from the queue in Finish. What ReadInside queues from here lands at the end of the
        // same list and is still run.
        string name = element.Attribute("name")?.Value ?? throw new FormatException("'into' needs the name of an inner element");
        Transform inner = node.Object.Transform.Find(name) ?? node.Object.Transform.FindDeep(name) ?? throw new FormatException($"there is no '{name}' in '{node.Object.Name}'");
        ContentNode at = new(this, element, inner.SceneObject);
        // Otherwise the registered 'name' attribute would rename the inner object to the text it
        // was found by, such as 'Body/Rim'.
        at.Take("name");
        ReadInside(at, mergeComponents: true);
    }

    private void ReadObjectAttribute(ContentNode node, XAttribute attribute)
    {
        string name = attribute.Name.LocalName;
        if (ContentElements.Attribute(name, node.Object) is { } set)
        {
            // At once: a name must stand before others look for it.
            Try(attribute, () => set(node, attribute.Value));
        }
        else
        {
            // Waits because the components that could have this member are added by child
            // elements, which are read after the attributes.
            WhenBuilt(attribute, () => SetDeep(node, node.Object, name, attribute));
        }
    }

    /// <summary>"colour" sets a member of any component here; "Rim.colour" goes to the child or component "Rim" first.</summary>
    private void SetDeep(ContentNode node, SceneObject target, string name, XAttribute attribute)
    {
        // Each round takes one step off the front: 'Body.Rim.colour' goes to 'Body', then to
        // 'Rim', and leaves 'colour'. Children go before components of the same name.
        while (name.IndexOf('.') is var dot and > 0)
        {
            string step = name[..dot];
            name = name[(dot + 1)..];
            Transform? below = target.Transform.Find(step) ?? target.Transform.FindDeep(step);
            if (below is not null)
            {
                target = below.SceneObject;
                continue;
            }

            // A component ends the path: what is left of the name is taken as one member, even if
            // it has more dots.
            Component? component = target.Components.FirstOrDefault(c => c.GetType().Name == step)
                ?? throw new FormatException($"'{target.Name}' has no child or component '{step}'");
            SetMember(component, name, attribute.Value, target);
            return;
        }

        // This makes 'Rim.at' move the child 'Rim'. The setter works on the object of its node, so
        // an inner target needs a node of its own.
        if (ContentElements.Attribute(name, target) is { } set)
        {
            set(ReferenceEquals(target, node.Object) ? node : new ContentNode(this, node.Element, target), attribute.Value);
            return;
        }

        // The first component with such a member gets the value; later ones with the same member
        // stay as they are.
        foreach (Component component in target.Components)
        {
            if (Member(component.GetType(), name) is not null)
            {
                SetMember(component, name, attribute.Value, target);
                return;
            }
        }

        throw new FormatException("nothing here has this attribute");
    }

    private void ReadComponent(ContentNode node, XElement element, bool merge)
    {
        Try(element, () =>
        {
            string name = element.Name.LocalName;
            // The class is used exactly as named: ClassFor, which ContentNode.Add asks for a
            // preferred class, plays no part here.
            Type type = ComponentNames.Find(name, typeof(Component)) ?? throw new FormatException($"there is no component '{name}'");
            // An object has its transform from the start, so a transform element takes the present
            // one if it fits, or else has it replaced through UseTransform, even without merging.
            Component? existing = merge || typeof(Transform).IsAssignableFrom(type) ? node.Object.GetComponent(type) : null;
            Component component = existing is not null ? existing
                : typeof(Transform).IsAssignableFrom(type) ? node.Object.UseTransform(type)
                : node.Object.Attach(type);
            // Set at once, unlike the other attributes, which wait in the queue; ReadMembers skips
            // it for this reason.
            if (element.Attribute("enabled") is { } enabled)
            {
                component.Enabled = ContentValues.Parse<bool>(enabled.Value);
            }

            ReadMembers(component, element, node.Object, later: true);
        });
    }

    /// <summary>
    /// Sets members from attributes and child elements. A component passes later as true, since its
    /// nodes may not exist yet; a record is read inside an action that is already running from the
    /// queue, so its members are set directly.
    /// </summary>
    private void ReadMembers(object target, XElement element, SceneObject owner, bool later)
    {
        foreach (XAttribute attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            // Only on components: a record may have a member called 'enabled' that is set like any
            // other.
            if (target is Component && name == "enabled")
            {
                continue;
            }

            Do(attribute, () => SetMember(target, name, attribute.Value, owner));
        }

        foreach (XElement child in element.Elements())
        {
            Do(child, () =>
            {
                ContentMember member = Member(target.GetType(), child.Name.LocalName)
                    ?? throw new FormatException($"{target.GetType().Name} has no '{child.Name.LocalName}'");
                // The present value goes along, so that a record already there is changed and
                // keeps the members that the element does not mention.
                member.Set(target, ReadValue(member.Type, child, owner, member.Get(target)));
            });
        }

        void Do(XObject place, Action action)
        {
            if (later)
            {
                WhenBuilt(place, action);
            }
            else
            {
                // Through Try as well, so one bad member of a record is reported at its own line
                // and the others are still set.
                Try(place, action);
            }
        }
    }

    private void SetMember(object target, string name, string text, SceneObject owner)
    {
        ContentMember member = Member(target.GetType(), name) ?? throw new FormatException($"{target.GetType().Name} has no '{name}'");
        member.Set(target, ParseValue(member.Type, text, owner));
    }

    /// <summary>A value written as an element: a list of entries, a record with attributes, or plain text.</summary>
    private object? ReadValue(Type type, XElement element, SceneObject owner, object? current)
    {
        if (ContentValues.MapTypes(type) is { } kinds)
        {
            IDictionary map = (IDictionary)Activator.CreateInstance(type)!;
            foreach (XElement entry in element.Elements())
            {
                string key = entry.Attribute("key")?.Value ?? throw new FormatException("an entry of a map needs a 'key'");
                // The key must not count as part of the value. In an entry with key 'a' and the
                // text '5', no attribute is left afterwards, so the '5' is read as plain text. A
                // repeated key replaces the earlier entry.
                entry.Attribute("key")!.Remove();
                map[ContentValues.Parse(kinds[0], key)!] = ReadValue(kinds[1], entry, owner, null);
            }

            return map;
        }

        // A list without child elements passes on to the text forms below.
        if (ContentValues.ItemType(type) is { } item && element.HasElements)
        {
            return ContentValues.MakeList(type, item, [.. element.Elements().Select(entry => ReadValue(item, entry, owner, null))]);
        }

        // A short form for simple values, which gives way when the type has a member called
        // 'value' itself.
        if (element.Attribute("value") is { } value && Member(type, "value") is null)
        {
            return ParseValue(type, value.Value, owner);
        }

        // An empty element is a valid empty string, but for other types it goes on and becomes a
        // record without changes.
        if (!element.HasElements && !element.HasAttributes && (element.Value.Length > 0 || type == typeof(string)))
        {
            return ParseValue(type, element.Value.Trim(), owner);
        }

        // For an abstract type or interface the element name picks the class, so a list can mix
        // several kinds of entries.
        Type made = type.IsAbstract || type.IsInterface
            ? ComponentNames.Find(element.Name.LocalName, type) ?? throw new FormatException($"there is no {type.Name} '{element.Name.LocalName}'")
            : type;
        if (!typeof(EngineObject).IsAssignableFrom(made) && !made.IsDefined(typeof(ContentRecordAttribute)))
        {
            // Its nodes would be those of the template.
            Report(element, $"{made.Name} needs [ContentRecord], else all copies share one");
        }

        // Entries of lists and maps come with null and get a new object each; a member's own
        // record is used again.
        object record = current ?? Activator.CreateInstance(made)!;
        // OnFilled follows directly, because Finish calls it only on components and would not
        // reach a record.
        ReadMembers(record, element, owner, later: false);
        (record as IContentFilled)?.OnFilled();
        return record;
    }

    private object? ParseValue(Type type, string text, SceneObject owner)
    {
        // Lists of engine objects are split here, since each part has to be found as a node or
        // loaded as an asset; other lists are left to ContentValues.
        if (ContentValues.ItemType(type) is { } item && typeof(EngineObject).IsAssignableFrom(item))
        {
            return ContentValues.MakeList(type, item, [.. ContentValues.SplitList(text).Select(part => ParseValue(item, part, owner))]);
        }

        // Components, scene objects and interfaces other than lists refer to nodes; the remaining
        // engine objects are assets, loaded by location.
        bool isNode = typeof(Component).IsAssignableFrom(type) || type == typeof(SceneObject) || (type.IsInterface && ContentValues.ItemType(type) is null);
        if (!isNode)
        {
            return typeof(EngineObject).IsAssignableFrom(type) ? (text.Length == 0 ? null : Assets.Load(type, text)) : ContentValues.Parse(type, text);
        }

        // An empty text clears the reference.
        if (text.Length == 0)
        {
            return null;
        }

        SceneObject node = FindNode(text, owner);
        return type == typeof(SceneObject) ? node
            : (object?)node.GetComponent(type) ?? throw new FormatException($"'{text}' has no {type.Name}");
    }

    /// <summary>"Rim", "../Hull" and "." start at the owner, "/Hull" at the top of the file, "template:Cars/Wheel" means the original of a template.</summary>
    private SceneObject FindNode(string path, SceneObject owner)
    {
        const string template = "template:";
        if (path.StartsWith(template, StringComparison.Ordinal))
        {
            // The result is the template's own root, not a copy of it.
            Template? found = Assets.Load<Template>(path[template.Length..]);
            return found ? found.Root : throw new FormatException($"there is no template '{path[template.Length..]}'");
        }

        Transform? node;
        if (!path.StartsWith('/'))
        {
            node = path == "." ? owner.Transform : owner.Transform.Find(path);
        }
        else if (_isScene)
        {
            // '/Hull/Rim' splits into '', 'Hull' and 'Rim'. 'Hull' picks the first root of that
            // name, and after its 4 letters and the slash, '/Rim' is left to search below it.
            string first = path.Split('/')[1];
            SceneObject? root = _roots.Find(r => r.Name == first);
            node = root is null ? null : root.Transform.Find(path[(first.Length + 1)..]);
        }
        else
        {
            // There is one root here, so no step is taken off for its name: the whole path is
            // searched from it.
            node = _roots[0].Transform.Find(path);
        }

        return node is null ? throw new FormatException($"there is no node '{path}' from '{owner.Name}'") : node.SceneObject;
    }

    /// <summary>Of a transform only what a rectangle adds: its place in the world has attributes of its own.</summary>
    private static ContentMember? Member(Type type, string name) => type == typeof(Transform) ? null : ContentMember.Find(type, name);
}
