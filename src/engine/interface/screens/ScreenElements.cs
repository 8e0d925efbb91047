/*
 * Registers the builders that turn the elements of a screen into scene objects with their
 * components. Apart from the canvas, an element passes through Build, which begins its placing,
 * runs its builder and then applies styles. Controls add their inner objects with Part, which
 * places and styles each one in the same manner, and AddLine and AddScroll supply what several
 * builders share. The order matters throughout: components come before the styles that set values
 * on them, and what a builder must have its own way is set after the styles.
 */
using System.Numerics;
using System.Xml.Linq;
using Tovan.Engine.Content;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>The elements that screens are written with; docs/layouts.md describes them.</summary>
internal static class ScreenElements
{
    public static void Register()
    {
        ScreenAttributes.Register();
        // Registered directly and not through Add, so Build does not run: no placing is begun, and
        // no theme style is looked up under the element's name.
        ContentElements.Register("canvas", static node => node.Add<Canvas>(), isRect: true);
        // Fills its parent by default. The styles come after the builder and can still change
        // that.
        Add("screen", static node => Placing.Of(RectOf(node)).SetAnchor("fill"));
        Add("box", static _ => { });
        Add("row", static node => AddLine<RowLayout>(node.Object, ChildAlignment.MiddleLeft));
        Add("col", static node => AddLine<ColumnLayout>(node.Object, ChildAlignment.UpperLeft));
        Add("grid", static node => node.Add<GridLayout>());
        Add("img", static node => node.Add<Image>().IsPictureOnly = true);
        Add("raw", static node => node.Add<RawImage>());
        Add("catch", static node => node.Add<HitArea>());
        Add("text", BuildText);
        Add("button", BuildButton);
        Add("toggle", BuildToggle);
        Add("switch", BuildSwitch);
        Add("slider", BuildSlider);
        Add("input", BuildInput);
        Add("dropdown", BuildDropDown);
        // BuildDropDown reads its own options and removes them from the markup, so this answers an
        // option written somewhere else.
        Add("option", static _ => throw new FormatException("an 'option' belongs into a 'dropdown'"));
        Add("scroll", static node => BuildScroll(node));
        Add("list", BuildRecycled<RecycledList>);
        Add("cells", BuildRecycled<RecycledGrid>);
    }

    private static void Add(string element, Action<ContentNode> build) => ContentElements.Register(element, node => Build(node, element, build), isRect: true);

    /// <summary>
    /// Each step may overwrite the one before, so what a builder sets is only a default that the
    /// theme can change.
    /// </summary>
    private static void Build(ContentNode node, string element, Action<ContentNode> build)
    {
        // Creates the Placing record with default values. Later place attributes find it, and
        // Adopt then leaves it alone.
        Placing.Begin(RectOf(node));
        build(node);

        // The theme's word for the element, then the styles it names, then its own attributes.
        if (Theme.HasStyle(element))
        {
            ScreenAttributes.SetStyle(node.Object, element);
        }

        if (node.Take("style") is { } style)
        {
            ScreenAttributes.SetStyle(node.Object, style);
        }
    }

    private static RectTransform RectOf(ContentNode node) => (RectTransform)node.Object.Transform;

    /// <summary>
    /// Takes the object and not the node, so that inner parts such as a scroll's content can get a
    /// line too.
    /// </summary>
    private static void AddLine<T>(SceneObject target, ChildAlignment alignment) where T : LineLayout
    {
        T line = (T)target.Attach(typeof(T));
        line.Alignment = alignment;
        line.StretchesAcross = true;
    }

    /// <summary>An inner part of a control, with the theme's style for it.</summary>
    private static SceneObject Part(ContentNode node, string name, string style, SceneObject? under = null, Type? component = null)
    {
        SceneObject part = node.AddObject(name, under, isRect: true);
        Placing.Begin((RectTransform)part.Transform);
        // The component must be there before the style: a text style sets 'size' or 'font', and
        // these throw on an object without a Text.
        if (component is not null)
        {
            part.Attach(ContentElements.ClassFor(component));
        }

        ScreenAttributes.SetStyle(part, style);
        return part;
    }

    private static RectTransform RectOf(SceneObject part) => (RectTransform)part.Transform;

    private static void BuildText(ContentNode node)
    {
        Text text = node.Add<Text>();
        // Also the base for a partial 'align': SetAlignment keeps the direction not named, so
        // align="right" on a new text gives middle right.
        text.Alignment = TextAlignment.MiddleLeft;
        if (node.TakeText() is { } inner)
        {
            text.Value = inner;
        }
    }

    private static void BuildButton(ContentNode node)
    {
        AddLine<RowLayout>(node.Object, ChildAlignment.MiddleCentre);
        // With the image in place from the start, a later 'fill' or 'radius' finds it through
        // Panel and changes this one.
        node.Add<Image>().Colour = Colour.Clear;
        node.Add<Button>();
    }

    private static void BuildToggle(ContentNode node)
    {
        AddLine<RowLayout>(node.Object, ChildAlignment.MiddleLeft);
        node.Add<Image>().Colour = Colour.Clear;
        Toggle toggle = node.Add<Toggle>();
        // The mark is an element written inside the toggle and does not exist while the builder
        // runs, so the search waits until the node is built. A wrong path is therefore reported
        // only then.
        if (node.Take("mark") is { } mark)
        {
            // A tab or a card shows its state with a part of its own.
            node.WhenBuilt(() => toggle.Mark = (RectTransform)(node.Object.Transform.Find(mark) ?? throw new FormatException($"there is no node '{mark}'")));
            return;
        }

        // Without a 'mark' the toggle gets its own. The mark lies under the box, so its style
        // places it relative to the box.
        SceneObject box = Part(node, "Box", "toggle-box");
        toggle.Mark = RectOf(Part(node, "Mark", "toggle-mark", box, typeof(Image)));
    }

    private static void BuildSwitch(ContentNode node)
    {
        AddLine<RowLayout>(node.Object, ChildAlignment.MiddleLeft);
        node.Add<Image>().Colour = Colour.Clear;
        Toggle toggle = node.Add<Toggle>();
        SceneObject track = Part(node, "Track", "switch-track");
        toggle.Mark = RectOf(Part(node, "On", "switch-on", track));
        // The knob hangs in this part and not directly in the track, so the style 'switch-way'
        // decides the room in which the knob is placed.
        SceneObject way = Part(node, "Way", "switch-way", track);
        toggle.Knob = RectOf(Part(node, "Knob", "switch-knob", way));
    }

    private static void BuildSlider(ContentNode node)
    {
        Slider slider = node.Add<Slider>();
        node.Add<HitArea>();
        SceneObject track = Part(node, "Track", "slider-track");
        SceneObject way = Part(node, "Way", "slider-way");
        slider.Fill = RectOf(Part(node, "Fill", "slider-fill", track));
        slider.Handle = RectOf(Part(node, "Handle", "slider-handle", way));
        // Has to follow Part: its style may set place or size, and Placing.Apply then writes a
        // pivot taken from the anchors over whatever stood there.
        slider.Handle.Pivot = new Vector2(0.5f);
    }

    private static void BuildInput(ContentNode node)
    {
        InputField field = node.Add<InputField>();
        node.Add<Image>();
        // Read before the parts are made, because it decides which style both texts get.
        field.IsManyLines = node.Take("lines", false);
        string line = field.IsManyLines ? "input-lines" : "input-text";
        SceneObject frame = Part(node, "Frame", "input-frame");
        // The same switch that mirror="false" sets on an element.
        RectOf(frame).KeepsSides = true;
        // Two styles in one string: the hint first takes the look of the typed text, then
        // 'input-hint' changes what should differ. The attributes 'hint' and 'hint-key' rely on
        // Placeholder being set here.
        field.Placeholder = Part(node, "Hint", line + " input-hint", frame, typeof(Text)).GetComponent<Text>();
        field.Display = Part(node, "Text", line, frame, typeof(Text)).GetComponent<Text>();
    }

    private static void BuildDropDown(ContentNode node)
    {
        AddLine<RowLayout>(node.Object, ChildAlignment.MiddleLeft);
        node.Add<Image>();
        DropDown dropDown = node.Add<DropDown>();
        dropDown.CaptionIcon = Part(node, "Icon", "dropdown-icon", component: typeof(Image)).GetComponent<Image>();
        dropDown.Caption = Part(node, "Caption", "dropdown-caption", component: typeof(Text)).GetComponent<Text>();
        Part(node, "Arrow", "dropdown-arrow", component: typeof(Image));
        // The copy is needed because options are removed inside the loop, which would disturb a
        // running walk through the live elements. They are removed so that they are not built as
        // children, where the builder for 'option' throws.
        foreach (XElement option in node.Element.Elements("option").ToArray())
        {
            dropDown.Options.Add(ReadOption(node, option));
            option.Remove();
        }

        SceneObject list = Part(node, "Template", "dropdown-list");
        // The list is only a pattern for the drop-down to use, so it is made inactive and does not
        // show with the control.
        list.PresetActive(false);
        dropDown.Template = RectOf(list);
        // Uses the inner overload, which leaves node.ChildrenUnder as it is; the markup's own
        // children do not end up in the hidden list.
        ScrollView scroll = AddScroll(node, list, "dropdown-view", isAcross: false);
        AddLine<ColumnLayout>(scroll.Content!.SceneObject, ChildAlignment.UpperLeft);
        // Made by hand instead of with Part, since the row layout has to be attached before the
        // style, which may set 'gap', 'pad' or 'align'.
        SceneObject row = node.AddObject("Item", scroll.Content!.SceneObject, isRect: true);
        Placing.Begin(RectOf(row));
        AddLine<RowLayout>(row, ChildAlignment.MiddleLeft);
        ScreenAttributes.SetStyle(row, "dropdown-item");
        SceneObject name = Part(node, "OptionName", "dropdown-option", row, typeof(Text));
        Part(node, "Icon", "dropdown-option-icon", name, typeof(Image));
    }

    /// <summary>
    /// The element's inner text is only the start value; a 'text' attribute replaces it. An unknown
    /// attribute is reported, not thrown, so the rest of the option is still read.
    /// </summary>
    private static DropDownOption ReadOption(ContentNode node, XElement element)
    {
        DropDownOption option = new() { Text = element.Value.Trim() };
        foreach (XAttribute attribute in element.Attributes())
        {
            switch (attribute.Name.LocalName)
            {
                case "text":
                    option.Text = attribute.Value;
                    break;
                case "key":
                    option.Key = attribute.Value;
                    break;
                case "src":
                    option.Icon = ScreenAttributes.FindSprite(attribute.Value);
                    break;
                default:
                    node.Reader.Report(attribute, $"{attribute.Name.LocalName}: an option has 'text' or 'key', and 'src'");
                    break;
            }
        }

        return option;
    }

    private static void BuildScroll(ContentNode node)
    {
        bool isFree = node.Take("free", false);
        ScrollView scroll = AddScroll(node);
        if (isFree)
        {
            // Larger than the view in both directions, as a map is.
            scroll.ScrollsAcross = scroll.ScrollsDown = true;
            // Comes after the content's style and so replaces its anchor. No layout group is
            // attached in this case: children stand where their own anchors put them, and 'gap' or
            // 'pad' on the scroll throws.
            Placing.Of(scroll.Content!).SetAnchor("top-left");
        }
        else if (scroll.ScrollsAcross)
        {
            AddLine<RowLayout>(scroll.Content!.SceneObject, ChildAlignment.MiddleLeft);
        }
        else
        {
            AddLine<ColumnLayout>(scroll.Content!.SceneObject, ChildAlignment.UpperLeft);
        }
    }

    private static ScrollView AddScroll(ContentNode node)
    {
        bool isAcross = node.Take("across", false);
        ScrollView scroll = AddScroll(node, node.Object, isAcross ? "scroll-view-across" : "scroll-view", isAcross);
        // Elements written inside the scroll go under its content, so that they move with it and
        // are cut off by the viewport.
        node.ChildrenUnder = scroll.Content!.SceneObject;
        return scroll;
    }

    private static ScrollView AddScroll(ContentNode node, SceneObject target, string viewStyle, bool isAcross)
    {
        ScrollView scroll = (ScrollView)target.Attach(typeof(ScrollView));
        // A style applied to the target may already have brought a panel, as can happen with the
        // drop-down's list; then no HitArea is added.
        if (target.GetComponent<Graphic>() is null)
        {
            target.Attach(typeof(HitArea));
        }

        SceneObject view = Part(node, "Viewport", viewStyle, target);
        view.Attach(typeof(Mask));
        scroll.Viewport = RectOf(view);
        scroll.Content = RectOf(Part(node, "Content", isAcross ? "scroll-content-across" : "scroll-content", view));
        (scroll.ScrollsAcross, scroll.ScrollsDown) = (isAcross, !isAcross);
        if (!isAcross)
        {
            // The bar hangs on the target beside the viewport, not in it, so the mask does not cut
            // it off and it stays put while the content moves.
            SceneObject bar = Part(node, "Bar", "scroll-bar", target);
            scroll.BarDown = (ScrollBar)bar.Attach(typeof(ScrollBar));
            scroll.BarDown.Handle = RectOf(Part(node, "Handle", "scroll-handle", bar));
        }

        return scroll;
    }

    private static void BuildRecycled<T>(ContentNode node) where T : RecycledView
    {
        T list = node.Add<T>();
        list.IsHorizontal = node.Take("across", false);
        RectTransform content = AddScroll(node).Content!;
        // Placing turns fitting on wherever no size is given, so this has to come after AddScroll.
        // The content's size then no longer follows from its children.
        content.FitHeight = content.FitWidth = false;
    }
}
