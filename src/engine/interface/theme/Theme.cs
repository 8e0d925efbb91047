using System.Xml;
using System.Xml.Linq;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>The one look of all screens: colours, styles and text pictures by name, from <c>content/interface/theme.xml</c>.</summary>
public static class Theme
{
    private const string File = "theme.xml";

    private static readonly Dictionary<string, XElement> s_styles = [];
    private static readonly List<(string Name, string Source)> s_textSprites = [];
    private static bool s_isRead;

    /// <summary>A colour by its theme name, or as <c>#RRGGBB</c>; <c>/84</c> behind it means 84 %.</summary>
    /// <exception cref="FormatException">There is no such colour.</exception>
    public static Colour Colour(string text)
    {
        Read();
        return ColourNames.TryRead(text.AsSpan().Trim(), out uint colour) ? ColourNames.Unpack(colour) : throw new FormatException($"there is no colour '{text}'");
    }

    /// <summary>The attributes of a style, those of the styles it builds on first.</summary>
    /// <exception cref="FormatException">There is no such style.</exception>
    internal static IEnumerable<XAttribute> Style(string name)
    {
        Read();
        if (!s_styles.TryGetValue(name, out XElement? style))
        {
            throw new FormatException($"there is no style '{name}'");
        }

        foreach (XAttribute attribute in style.Attributes())
        {
            if (attribute.Name.LocalName == "style")
            {
                foreach (XAttribute inherited in attribute.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).SelectMany(Style))
                {
                    yield return inherited;
                }
            }
        }

        foreach (XAttribute attribute in style.Attributes())
        {
            if (attribute.Name.LocalName is not ("name" or "style"))
            {
                yield return attribute;
            }
        }
    }

    internal static bool HasStyle(string name)
    {
        Read();
        return s_styles.ContainsKey(name);
    }

    /// <summary>The picture that a text names, or gives by its place in the theme's list.</summary>
    internal static Sprite? FindTextSprite(string name)
    {
        Read();
        string? source = int.TryParse(name, out int index)
            ? (index >= 0 && index < s_textSprites.Count ? s_textSprites[index].Source : null)
            : s_textSprites.Find(s => s.Name == name).Source;

        // Only what the theme lists: a player's text must not load files.
        return source is null ? null : Assets.Load<Sprite>(source);
    }

    private static void Read()
    {
        if (s_isRead)
        {
            return;
        }

        s_isRead = true;
        string path = Assets.InstalledFile("interface", File);
        if (!System.IO.File.Exists(path))
        {
            Log.Error($"There is no theme at '{path}'.");
            return;
        }

        try
        {
            foreach (XElement element in XDocument.Load(path, LoadOptions.SetLineInfo).Root!.Elements())
            {
                ReadElement(element);
            }
        }
        catch (XmlException error)
        {
            Log.Error($"{File}({error.LineNumber}): {error.Message}");
        }
    }

    private static void ReadElement(XElement element)
    {
        string name = element.Attribute("name")?.Value ?? "";
        switch (element.Name.LocalName)
        {
            case "colour" when ColourNames.TryRead(element.Attribute("value")?.Value, out uint colour):
                ColourNames.Name(name, colour);
                break;
            case "style":
                s_styles[name] = element;
                break;
            case "sprite":
                s_textSprites.Add((name, element.Attribute("src")?.Value ?? ""));
                break;
            default:
                Log.Error($"{File}({((IXmlLineInfo)element).LineNumber}): this is neither a colour, nor a style, nor a sprite.");
                break;
        }
    }
}
