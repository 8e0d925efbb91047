using System.Xml.Linq;

namespace Tovan.Engine.Content;

/// <summary>What the lower-case elements and the common attributes of content files mean; each area of the layer adds its own.</summary>
public static class ContentElements
{
    private static readonly Dictionary<string, (Action<ContentNode> Build, bool IsRect)> s_elements = [];
    private static readonly Dictionary<string, Action<ContentNode, XElement>> s_notes = [];
    private static readonly Dictionary<Type, Type> s_ownClasses = [];
    private static readonly Dictionary<string, Action<ContentNode, string>> s_attributes = [];
    private static readonly Dictionary<string, Action<ContentNode, string>> s_rectAttributes = [];

    static ContentElements()
    {
        Register("object", static _ => { });
        Register("rect", static _ => { }, isRect: true);
        RegisterAttribute("name", static (node, text) => node.Object.Name = text);
        RegisterAttribute("at", static (node, text) => node.Object.Transform.LocalPosition = ContentValues.Parse<System.Numerics.Vector3>(text));
        RegisterAttribute("turn", static (node, text) => node.Object.Transform.LocalRotation = ContentValues.Parse<System.Numerics.Quaternion>(text));
        RegisterAttribute("scale", static (node, text) => node.Object.Transform.LocalScale = ContentValues.Parse<System.Numerics.Vector3>(text));
        RegisterAttribute("sample", static (_, _) => { });
        RegisterAttribute("fixed", static (_, _) => { });
        RegisterAttribute("times", static (_, _) => { });
        RegisterAttribute("tag", static (node, text) => node.Object.Tag = text);
        RegisterAttribute("active", static (node, text) => node.Object.PresetActive(ContentValues.Parse<bool>(text)));
        RegisterAttribute("layer", static (node, text) =>
        {
            int layer = int.TryParse(text, out int number) ? number : Layers.Number(text);
            node.Object.Layer = layer is >= 0 and < 32 ? layer : throw new FormatException($"there is no layer '{text}'");
        });
        GameAssemblies.InstallParts();
    }

    /// <summary>Makes the place of an interface element, which differs from a plain transform.</summary>
    public static Func<Transform> NewRect { get; set; } = static () => new Transform();

    /// <summary>Gives an element its meaning. The object stands there, bare; the builder adds components, the reader then sets attributes and reads the children.</summary>
    /// <param name="isRect">Whether the object gets the place of an interface element.</param>
    public static void Register(string element, Action<ContentNode> builder, bool isRect = false) => s_elements[element] = (builder, isRect);

    /// <summary>Gives a meaning to an element that makes no object, but says something about the one around it.</summary>
    public static void RegisterNote(string element, Action<ContentNode, XElement> read) => s_notes[element] = read;

    /// <summary>Elements of the layer get the game's own class where they would get the plain one.</summary>
    public static void Prefer<TPlain, TOwn>() where TPlain : Component where TOwn : TPlain => s_ownClasses[typeof(TPlain)] = typeof(TOwn);

    /// <summary>Gives an attribute a meaning on every object element. It goes before members of the same name.</summary>
    /// <param name="onRects">Only on interface elements, and there before what it means elsewhere.</param>
    public static void RegisterAttribute(string attribute, Action<ContentNode, string> set, bool onRects = false) =>
        (onRects ? s_rectAttributes : s_attributes)[attribute] = set;

    internal static SceneObject NewObject(string name, bool isRect) => new(name, isRect ? NewRect() : new Transform());

    internal static bool TryGet(string element, out (Action<ContentNode> Build, bool IsRect) found) => s_elements.TryGetValue(element, out found);

    internal static Action<ContentNode, XElement>? Note(string element) => s_notes.GetValueOrDefault(element);

    public static Type ClassFor(Type plain) => s_ownClasses.GetValueOrDefault(plain, plain);

    internal static Action<ContentNode, string>? Attribute(string name, SceneObject target) =>
        target.Transform.GetType() != typeof(Transform) && s_rectAttributes.TryGetValue(name, out Action<ContentNode, string>? set) ? set : s_attributes.GetValueOrDefault(name);
}
