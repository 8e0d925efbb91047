using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>What a layout says of its class: the element <c>panel</c>, <c>view</c> or <c>component</c> at its top.</summary>
internal sealed class ScreenHead(string file, XElement element)
{
    public static readonly HashSet<string> Kinds = ["panel", "view", "component"];

    /// <summary>Attribute → (property of the generated class, its type, the value when nothing is written).</summary>
    private static readonly (string Attribute, string Property, string Type, string Otherwise)[] s_panelOptions =
    [
        ("window", "WindowOption", "EWindowOption", "None"),
        ("layer", "Layer", "EPanelLayer", "Panel"),
        ("options", "PanelOption", "EPanelOption", "None"),
        ("stack", "StackOption", "EPanelStackOption", "VisibleTween"),
        ("priority", "Priority", "int", "0"),
        ("full", "IsFullPanel", "bool", "false"),
        ("open", "OpenAniType", "int", "0"),
        ("close", "CloseAniType", "int", "0"),
    ];

    private static readonly (string Attribute, string Property, string Type, string Otherwise)[] s_viewOptions =
    [
        ("window", "WindowOption", "EWindowOption", "None"),
        ("kind", "ViewWindowType", "EViewWindowType", "View"),
        ("stack", "StackOption", "EViewStackOption", "VisibleTween"),
    ];

    private static readonly HashSet<string> s_common = ["package", "folder", "namespace", "abstract", "silent"];

    public string Kind => element.Name.LocalName;

    public string Package => Attribute("package") ?? throw new Place(file, element).Error($"'{Kind}' needs its 'package'");

    /// <summary>Where old names look for it, below the folder of its module.</summary>
    public string Folder => Attribute("folder") ?? Package + "/Prefabs";

    /// <summary>Of the screen's own class, where it is not that of its module.</summary>
    public string? Namespace => Attribute("namespace");

    /// <summary>Only the base is written: nobody opens this one by name.</summary>
    public bool IsAbstract => Attribute("abstract") == "true";

    public static XElement? Find(XElement root) => root.Elements().FirstOrDefault(static e => Kinds.Contains(e.Name.LocalName));

    /// <summary>The property overrides, as code.</summary>
    public IEnumerable<string> Options()
    {
        (string Attribute, string Property, string Type, string Otherwise)[] options = Kind switch { "panel" => s_panelOptions, "view" => s_viewOptions, _ => [] };
        foreach (XAttribute attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            if (!s_common.Contains(name) && !Array.Exists(options, o => o.Attribute == name))
            {
                throw new Place(file, attribute).Error($"a {Kind} has no '{name}'");
            }
        }

        foreach ((string attribute, string property, string type, string otherwise) in options)
        {
            string value = Attribute(attribute) ?? otherwise;
            string code = type[0] == 'E' ? string.Join(" | ", value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(v => $"{type}.{v}")) : value;
            yield return $"public override {type} {property} => {code};";
        }
    }

    /// <summary>The names that code uses, with the type that stands before them: <c>Text</c>, <c>int</c>, <c>event</c>.</summary>
    public IEnumerable<(string Type, string Name, string Path, Place Place)> Names() => HeadNames.Read(file, element);

    private string? Attribute(string name) => element.Attribute(name)?.Value;
}
