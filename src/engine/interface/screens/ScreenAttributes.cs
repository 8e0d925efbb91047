/*
 * Turns the text of an attribute into a change on a scene object, through one table from names to
 * setters. Register hands the table to ContentElements for attributes written on an element, and
 * SetStyle looks up the same table for the attributes of a theme's style, so both share one
 * vocabulary. A setter parses its text with helpers such as Number, Flag and ParseEdges, and finds
 * its component through Part, Label, Panel or GroupOf; these helpers answer unusable text or an
 * unsuitable element with a FormatException. Place and size go through Placing, which remembers
 * the values that came before.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Engine.Content;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>What the attributes of a screen's elements mean; styles of the theme use the same.</summary>
internal static class ScreenAttributes
{
    /// <summary>
    /// The key is the attribute's name, the value gets the object and the raw text. A name entered
    /// twice would not fail: the later setter would silently replace the earlier. Some setters
    /// store the opposite of what is written: mirror="true" clears KeepsSides, literal="true"
    /// clears IsRich, and turn="90" becomes a Z angle of -90.
    /// </summary>
    private static readonly Dictionary<string, Action<SceneObject, string>> s_all = new()
    {
        // Place and size.
        ["at"] = static (o, text) => Place(o).SetAnchor(text),
        ["m"] = static (o, text) => Place(o).SetMargin(ParseEdges(text)),
        ["x"] = static (o, text) => Place(o).SetX(Number(text)),
        ["y"] = static (o, text) => Place(o).SetY(Number(text)),
        ["w"] = static (o, text) => Place(o).SetWidth(Number(text)),
        ["h"] = static (o, text) => Place(o).SetHeight(Number(text)),
        ["grow"] = static (o, text) => Rect(o).Grow = Number(text),
        ["most"] = static (o, text) => Rect(o).MostWidth = Number(text),
        ["aspect"] = static (o, text) => Rect(o).Aspect = Number(text),
        ["shrink"] = static (o, text) => Rect(o).Shrinks = Flag(text),
        ["mirror"] = static (o, text) => Rect(o).KeepsSides = !Flag(text),
        ["zoom"] = static (o, text) => o.Transform.LocalScale = new Vector3(Number(text), Number(text), 1),
        ["turn"] = static (o, text) => o.Transform.LocalEulerAngles = new Vector3(0, 0, -Number(text)),

        // Groups.
        ["pad"] = SetPadding,
        ["gap"] = SetGap,
        ["align"] = SetAlignment,
        ["reversed"] = static (o, text) => (GroupOf(o) ?? throw Meaningless(o, "reversed")).IsReversed = Flag(text),
        ["from"] = SetStart,
        ["columns"] = SetColumns,
        ["cell"] = SetCell,

        // The look of panels.
        ["fill"] = SetFill,
        ["radius"] = static (o, text) => SetRadius(o, text),
        ["border"] = static (o, text) => (Panel(o).Border, Panel(o).BorderColour) = WidthAndColour(text),
        ["shadow"] = static (o, text) => (Panel(o).Shadow, Panel(o).ShadowColour) = WidthAndColour(text),
        ["alpha"] = static (o, text) => Group(o).Alpha = Number(text),
        ["mask"] = SetMask,
        ["hit"] = static (o, text) => Part<Graphic>(o, "hit").CatchesHits = Flag(text),

        // Pictures.
        ["src"] = static (o, text) => Panel(o).Sprite = FindSprite(text),
        ["colour"] = static (o, text) => Part<Graphic>(o, "colour").Colour = Theme.Colour(text),
        ["grey"] = static (o, text) => Part<Graphic>(o, "grey").GreyLevel = (byte)Math.Clamp(Number(text), 0, 255),
        ["cover"] = static (o, text) => Panel(o).Covers = Flag(text),
        ["fit"] = static (o, text) => Panel(o).KeepsAspect = Flag(text),
        ["slice"] = static (o, text) => Panel(o).Slice = ParseEdges(text),
        ["amount"] = SetAmount,

        // Texts.
        ["text"] = static (o, text) => Label(o).Value = text,
        ["key"] = static (o, text) => Label(o).Key = text,
        ["size"] = static (o, text) => Label(o).Size = Number(text),
        ["font"] = static (o, text) => Label(o).Style = ContentValues.Parse<FontStyle>(text),
        ["wrap"] = static (o, text) => Label(o).Wraps = Flag(text),
        ["ellipsis"] = static (o, text) => Label(o).Overflow = Flag(text) ? TextOverflow.Ellipsis : TextOverflow.Show,
        ["literal"] = static (o, text) => Label(o).IsRich = !Flag(text),

        // Controls.
        ["enabled"] = static (o, text) => Part<Selectable>(o, "enabled").IsInteractable = Flag(text),
        ["keys"] = SetKeys,
        ["binding"] = static (o, text) => (o.GetComponentInChildren<KeyCap>(includeInactive: true) ?? throw Meaningless(o, "binding")).Binding = text,
        ["on"] = static (o, text) => Part<Toggle>(o, "on").SetSilently(Flag(text)),
        ["whole"] = static (o, text) => Part<Slider>(o, "whole").IsWhole = Flag(text),
        ["limit"] = static (o, text) => Part<InputField>(o, "limit").CharacterLimit = (int)Number(text),
        ["hidden"] = static (o, text) => Part<InputField>(o, "hidden").HidesText = Flag(text),
        ["hint"] = static (o, text) => Part<InputField>(o, "hint").Placeholder!.Value = text,
        ["hint-key"] = static (o, text) => Part<InputField>(o, "hint-key").Placeholder!.Key = text,

        ["style"] = SetStyle,
    };

    public static void Register()
    {
        foreach ((string name, Action<SceneObject, string> set) in s_all)
        {
            ContentElements.RegisterAttribute(name, (node, text) => set(node.Object, text), onRects: true);
        }

        // Kept out of the table because it needs the node and must wait: the path may lead to an
        // element that is not built yet. For the same reason a style cannot contain 'group';
        // SetStyle would call it unknown.
        ContentElements.RegisterAttribute("group", static (node, path) => node.WhenBuilt(() => JoinGroup(node.Object, path)), onRects: true);
        ContentValues.Register(Theme.Colour);
        ContentValues.Register(ParseEdges);
        ContentValues.Register(ParseCorners);
    }

    /// <summary>
    /// Styles are applied from left to right, so where two set the same attribute the later one
    /// wins. 'style' is itself in the table, so a style can build on others.
    /// </summary>
    public static void SetStyle(SceneObject target, string styles)
    {
        foreach (string name in styles.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            foreach (System.Xml.Linq.XAttribute attribute in Theme.Style(name))
            {
                // The message names the style as well, since the attribute stands in the theme and
                // not on the element being built.
                if (!s_all.TryGetValue(attribute.Name.LocalName, out Action<SceneObject, string>? set))
                {
                    throw new FormatException($"the style '{name}' has an unknown '{attribute.Name.LocalName}'");
                }

                set(target, attribute.Value);
            }
        }
    }

    /// <summary>Found only if the content has it: "gear" among the icons, then the pictures; with a slash, a whole location.</summary>
    public static Sprite? FindSprite(string name)
    {
        // An empty src takes the picture away instead of failing.
        if (name.Length == 0)
        {
            return null;
        }

        // An icon hides a picture of the same name. Whether the picture exists is not asked here;
        // the check below does that for whichever location was chosen.
        string location = name.Contains('/') ? name : Assets.Exists("interface/icons/" + name) ? "interface/icons/" + name : "interface/pictures/" + name;
        return Assets.Exists(location) ? Assets.Load<Sprite>(location) : throw new FormatException($"there is no picture '{name}'");
    }

    /// <summary>One number for all sides, two for left-right and top-bottom, or left, top, right, bottom.</summary>
    public static Edges ParseEdges(string text) => Numbers(text) switch
    {
        [var all] => new Edges(all),
        [var across, var down] => new Edges(across, down, across, down),
        [var left, var top, var right, var bottom] => new Edges(left, top, right, bottom),
        _ => throw new FormatException($"'{text}' is not one, two or four numbers"),
    };

    /// <summary>
    /// Two numbers mean upper and lower, unlike the sides of ParseEdges: "8 0" gives Corners(8, 8,
    /// 0, 0), rounded above and square below.
    /// </summary>
    private static Corners ParseCorners(string text) => Numbers(text) switch
    {
        [var all] => new Corners(all),
        [var upper, var lower] => new Corners(upper, upper, lower, lower),
        [var a, var b, var c, var d] => new Corners(a, b, c, d),
        _ => throw new FormatException($"'{text}' is not one, two or four numbers"),
    };

    /// <summary>
    /// Repeated spaces do no harm. Empty text gives an empty array, which matches none of the
    /// patterns in ParseEdges and ParseCorners and so ends in their exception.
    /// </summary>
    private static float[] Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Number)];

    /// <summary>
    /// The invariant culture makes "0.5" mean the same on every machine. Thousands separators are
    /// refused, so "1,000" throws. "NaN" does parse, and as a width or height Placing takes it to
    /// mean as large as the content.
    /// </summary>
    private static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : throw new FormatException($"'{text}' is no number");

    /// <summary>
    /// Upper and lower case are alike to bool.TryParse, but "1" or "yes" throws.
    /// </summary>
    private static bool Flag(string text) => bool.TryParse(text, out bool flag) ? flag : throw new FormatException($"'{text}' is neither true nor false");

    /// <summary>
    /// The cast holds only for objects made with a RectTransform, which is why the attributes are
    /// registered with onRects.
    /// </summary>
    private static RectTransform Rect(SceneObject target) => (RectTransform)target.Transform;

    /// <summary>
    /// Adopt has to come before Of. Of would create a record with default values, Adopt would then
    /// find it and return, and the next Apply would write those defaults over the look of a copied
    /// template. Once a record exists, Adopt does nothing and earlier values stay.
    /// </summary>
    private static Placing Place(SceneObject target)
    {
        Placing.Adopt(Rect(target));
        return Placing.Of(Rect(target));
    }

    /// <summary>
    /// The attribute's name is passed only for the message. T may be a base class such as Graphic,
    /// so one attribute can serve several kinds of element.
    /// </summary>
    private static T Part<T>(SceneObject target, string attribute) where T : class =>
        target.GetComponent<T>() ?? throw Meaningless(target, attribute);

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can write it behind '??
    /// throw'.
    /// </summary>
    private static FormatException Meaningless(SceneObject target, string attribute) => new($"'{attribute}' means nothing on '{target.Name}'");

    /// <summary>What places the children; those of a scrolled part stand on its content.</summary>
    private static LayoutGroup? GroupOf(SceneObject target) =>
        target.GetComponent<LayoutGroup>() ?? (target.GetComponent<ScrollView>() is { Content: { } content } ? content.SceneObject.GetComponent<LayoutGroup>() : null);

    private static Text Label(SceneObject target) => target.GetComponent<Text>() ?? throw new FormatException($"'{target.Name}' is no text");

    /// <summary>The panel behind any element but a text; it comes with the first attribute that needs it.</summary>
    private static Image Panel(SceneObject target)
    {
        if (target.GetComponent<Image>() is { } image)
        {
            return image;
        }

        // An Image has already returned above, so a Graphic found here is of another kind, such as
        // a text, and no Image is put beside it.
        if (target.GetComponent<Graphic>() is not null)
        {
            throw new FormatException($"'{target.Name}' cannot have a panel of its own");
        }

        image = (Image)target.Attach(ContentElements.ClassFor(typeof(Image)));
        // Starts clear, so that a radius or a border alone does not also paint a surface.
        image.Colour = Colour.Clear;
        return image;
    }

    private static void SetKeys(SceneObject target, string keys)
    {
        ButtonKeys button = target.GetComponent<ButtonKeys>() ?? (ButtonKeys)target.Attach(typeof(ButtonKeys));
        button.Keys = KeyBindings.Parse(keys);
    }

    /// <summary>
    /// Attached at the first 'alpha' and found again by later ones, so a style and the element's
    /// own attribute change the same group.
    /// </summary>
    private static CanvasGroup Group(SceneObject target) =>
        target.GetComponent<CanvasGroup>() is { } group ? group : (CanvasGroup)target.Attach(typeof(CanvasGroup));

    private static void SetGap(SceneObject target, string text)
    {
        // Asked first because a recycled view also carries a ScrollView, and GroupOf would search
        // that one's content for a group.
        if (target.GetComponent<RecycledView>() is { } list)
        {
            list.Spacing = Number(text);
        }
        else if (GroupOf(target) is LineLayout line)
        {
            line.Spacing = Number(text);
        }
        else
        {
            // A grid takes a Vector2, one gap for each direction, while lists and lines take a
            // single number. An element without any of these ends here with the message that 'gap'
            // means nothing on it.
            Part<GridLayout>(target, "gap").Spacing = ContentValues.Parse<Vector2>(text);
        }
    }

    private static void SetPadding(SceneObject target, string text)
    {
        // The recycled view goes first for the same reason as in SetGap: its padding is its own
        // and not that of a group on the content.
        if (target.GetComponent<RecycledView>() is { } list)
        {
            list.Padding = ParseEdges(text);
        }
        else
        {
            (GroupOf(target) ?? throw Meaningless(target, "pad")).Padding = ParseEdges(text);
        }
    }

    /// <summary>The corner in which a grid begins to count.</summary>
    private static void SetStart(SceneObject target, string text)
    {
        // Only the beginning and the end of the text count: "bottom-right" sets both flags,
        // "top-left" clears both, and "top-right" sets StartsRight alone.
        GridLayout grid = Part<GridLayout>(target, "from");
        grid.StartsBelow = text.StartsWith("bottom", StringComparison.Ordinal);
        grid.StartsRight = text.EndsWith("right", StringComparison.Ordinal);
    }

    private static void SetColumns(SceneObject target, string text)
    {
        if (target.GetComponent<RecycledGrid>() is { } cells)
        {
            // The cast cuts off fractions, so "3.7" gives 3 columns.
            cells.FixedCount = (int)Number(text);
        }
        else
        {
            Part<GridLayout>(target, "columns").FixedColumns = (int)Number(text);
        }
    }

    private static void SetCell(SceneObject target, string text)
    {
        if (target.GetComponent<RecycledGrid>() is { } cells)
        {
            cells.CellSize = ContentValues.Parse<Vector2>(text);
        }
        else
        {
            Part<GridLayout>(target, "cell").CellSize = ContentValues.Parse<Vector2>(text);
        }
    }

    private static void JoinGroup(SceneObject target, string path)
    {
        // The path is followed from the toggle itself, not from the root of the screen.
        Transform place = target.Transform.Find(path) ?? throw new FormatException($"group: there is no node '{path}' from '{target.Name}'");
        // The first toggle to name a node gives it a ToggleGroup, and later ones find that same
        // group, which is what links them. The left side is evaluated first, so an element without
        // a Toggle throws before anything is attached to the node.
        Part<Toggle>(target, "group").Group = place.SceneObject.GetComponent<ToggleGroup>() ?? (ToggleGroup)place.SceneObject.Attach(typeof(ToggleGroup));
    }

    /// <summary>
    /// Reads one word per direction, in any order, then writes the result to a recycled view, a
    /// group or a text, whichever is found first. 'centre' always means across and 'middle' always
    /// means down.
    /// </summary>
    private static void SetAlignment(SceneObject target, string text)
    {
        // -1 stands for a direction that was not named, so that 0, left or top, remains a real
        // choice.
        int across = -1;
        int down = -1;
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left" or "centre" or "right":
                    across = word == "left" ? 0 : word == "centre" ? 1 : 2;
                    break;
                case "top" or "middle" or "bottom":
                    down = word == "top" ? 0 : word == "middle" ? 1 : 2;
                    break;
                default:
                    throw new FormatException($"'{word}' is no alignment: left, centre, right, top, middle, bottom");
            }
        }

        if (target.GetComponent<RecycledView>() is { } list)
        {
            // Here a direction left out becomes left or top, whatever was set before: "right"
            // gives 0 * 3 + 2 = 2, the upper right.
            list.Alignment = (ChildAlignment)((Math.Max(0, down) * 3) + Math.Max(0, across));
            return;
        }

        if (GroupOf(target) is { } group)
        {
            // The nine places are counted row by row, so the remainder by 3 is the column and the
            // quotient the row. With an old value of 4, the middle centre, "right" keeps row 1 and
            // gives 1 * 3 + 2 = 5.
            across = across < 0 ? (int)group.Alignment % 3 : across;
            down = down < 0 ? (int)group.Alignment / 3 : down;
            group.Alignment = (ChildAlignment)((down * 3) + across);
            return;
        }

        Text label = Label(target);
        int old = (int)label.Alignment;
        // Texts use one bit per place instead: the low byte holds 1, 2 or 4 for across, the next
        // byte 256, 512 or 1024 for down. "right top" gives 4 | 256 = 260. A direction not named
        // keeps its old byte.
        label.Alignment = (TextAlignment)((across < 0 ? old & 0xFF : 1 << across) | (down < 0 ? old & 0xFF00 : 256 << down));
    }

    private static void SetFill(SceneObject target, string text)
    {
        Image panel = Panel(target);
        // Must be settled before splitting, since a split at ">" would cut "a >> b" into three
        // pieces with an empty one in the middle.
        panel.ColoursRunAcross = text.Contains(">>", StringComparison.Ordinal);
        string[] colours = text.Split(panel.ColoursRunAcross ? ">>" : ">", StringSplitOptions.TrimEntries);
        panel.Colour = Theme.Colour(colours[0]);
        // A single colour sets this to null, which removes a gradient that an earlier style
        // brought.
        panel.ColourBelow = colours.Length > 1 ? Theme.Colour(colours[1]) : null;
    }

    private static void SetRadius(SceneObject target, string text)
    {
        // A raw image has a radius of its own; Panel would look for an Image on the object
        // instead.
        if (target.GetComponent<RawImage>() is { } raw)
        {
            raw.Radius = ParseCorners(text);
        }
        else
        {
            Panel(target).Radius = ParseCorners(text);
        }
    }

    private static void SetMask(SceneObject target, string text)
    {
        // The second check keeps a style and the element's own attribute, both saying true, from
        // attaching two masks.
        if (Flag(text) && target.GetComponent<Mask>() is null)
        {
            target.Attach(typeof(Mask));
        }
    }

    /// <summary>"0.4" from the left, or with the way in front: "clockwise 0.68".</summary>
    private static void SetAmount(SceneObject target, string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Image panel = Panel(target);
        // With a way in front, hyphens are dropped before parsing. A number alone keeps a way set
        // earlier, so "0.4" after "clockwise 0.68" still runs clockwise; only a panel that was
        // whole changes to left-to-right.
        panel.Fill = parts.Length > 1
            ? ContentValues.Parse<ImageFill>(parts[0].Replace("-", "", StringComparison.Ordinal))
            : panel.Fill == ImageFill.Whole ? ImageFill.LeftToRight : panel.Fill;
        panel.FillAmount = Number(parts[^1]);
    }

    private static (float Width, Colour Colour) WidthAndColour(string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Exactly two parts are accepted, so the colour has to be written without spaces.
        return parts.Length == 2 ? (Number(parts[0]), Theme.Colour(parts[1])) : throw new FormatException($"'{text}' is not a width and a colour");
    }
}
