/*
 * Draws the map in two steps that share _texts and _plates. OnLateFrame forgets kept items that
 * are gone, marks the element stale and gives each shown text a child element; Emit then fills the
 * quad list with the ground colour, the background, the icons and lines in sorted order, and last
 * the plates under those texts. A place goes from metres to a 0 to 1 share in the camera, to the
 * element's own units in ToLocal, and to pixels in ToPixels. Tapping uses the same PlaceOf and
 * SizeOf as drawing, so an icon is hit where it shows.
 */
using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Minimap;

/// <summary>The interface element that draws a map: a picture of the world, and on it the items, lines and texts of the scene.</summary>
[CallbackOrder(Late = 70)]
public sealed class MinimapView : Graphic
{
    /// <summary>
    /// Pixels; caps the side of the background picture asked for when the map is zoomed far in.
    /// </summary>
    private const int LargestPicture = 2048;

    /// <summary>Canvas units from the map's edge to the middle of what is kept there.</summary>
    private const float EdgeWidth = 26;

    /// <summary>
    /// Items held at the edge while their place is beyond it. PlaceOf looks them up, so drawing,
    /// tapping and the search for free text places agree.
    /// </summary>
    private readonly List<MinimapItem> _kept = [];
    /// <summary>
    /// Entry k goes with entry k of _plates, so both lists must grow together. Entries past those
    /// used in a frame stay in the list, inactive.
    /// </summary>
    private readonly List<Text> _texts = [];

    /// <summary>Of each text.</summary>
    private readonly List<Colour> _plates = [];

    /// <summary>What is shown; without one only the picture's colour.</summary>
    public MinimapCamera? Camera { get; set; }

    /// <summary>The whole world from above, north up.</summary>
    public Sprite? Background { get; set; }

    /// <summary>Of the corners, canvas units; negative makes the map a disc.</summary>
    public float Radius { get; set; }

    /// <summary>Metres from edge to edge of the picture, whose middle is the world's origin.</summary>
    public float WorldSide { get; set; } = 10_000;

    /// <summary>
    /// Adding twice has no effect, so one Release is enough to let the icon go back to its true
    /// place.
    /// </summary>
    public void Keep(MinimapItem item)
    {
        if (!_kept.Contains(item))
        {
            _kept.Add(item);
        }
    }

    public void Release(MinimapItem item) => _kept.Remove(item);

    /// <summary>Canvas units from the lower left corner of the element.</summary>
    public Vector2 WorldToView(Vector3 place) => Camera ? Camera.WorldToMap(place) * Rect.Rect.Size : default;

    /// <summary>Where an icon shows, in the same units.</summary>
    public Vector2 ShownPlaceOf(MinimapItem item) =>
        Camera ? PlaceOf(item, SizeOf(new Vector2(item.Size.X, item.Size.Z), item.Camera), out _) - Rect.Rect.Min : default;

    /// <summary>The place of the world under a window point, at height 0. False outside of the map.</summary>
    public bool TryGetPlace(Vector2 screenPoint, out Vector3 place)
    {
        place = default;
        if (!Camera || !Rect.TryScreenToLocal(screenPoint, out Vector2 local) || !Rect.Rect.Contains(local))
        {
            return false;
        }

        // Local coordinates need not start at the corner, so the lower left is taken off before
        // dividing: on a map 200 wide, 50 from the left edge becomes 0.25.
        place = Camera.MapToWorld((local - Rect.Rect.Min) / Rect.Rect.Size);
        return true;
    }

    /// <summary>The topmost item under a window point that can be tapped.</summary>
    public MinimapItem? ItemAt(Vector2 screenPoint)
    {
        if (!Camera || !Rect.TryScreenToLocal(screenPoint, out Vector2 local) || !Rect.Rect.Contains(local))
        {
            return null;
        }

        List<MapMark> marks = MapMark.Sorted;
        // Emit draws the list from front to back, so the last match is the one on top.
        for (int i = marks.Count - 1; i >= 0; i--)
        {
            if (marks[i] is MinimapItem { IsTappable: true } item && item.Map == Camera.Map)
            {
                Vector2 size = SizeOf(new Vector2(item.Size.X, item.Size.Z), item.Camera);
                // Measured from the shown place, so an icon kept at the edge is tapped there, not
                // at its true place. The box stays upright whatever the icon's turn.
                Vector2 away = Vector2.Abs(local - PlaceOf(item, size, out _));
                if (away.X <= size.X / 2 && away.Y <= size.Y / 2)
                {
                    return item;
                }
            }
        }

        return null;
    }

    internal override float MaskRadius => Radius;

    internal override void Emit(QuadList into, in PaintState state)
    {
        PaintState inside = state;
        // The state with this clip is handed to all that is drawn below, which keeps background,
        // lines and icons inside the element.
        inside.Clip(Rect);
        if (inside.IsClippedAway)
        {
            return;
        }

        // Comes before the test for a camera, so that a map without one still shows its colour.
        Brush.Box(into, inside, Rect.Rect, ColourNames.Pack(Colour), GreyLevel);
        if (!Camera)
        {
            return;
        }

        if (Background)
        {
            AddBackground(into, inside, Background);
        }

        // Texts are in this list too but match neither branch: they are child elements, and only
        // their plates are drawn here.
        foreach (MapMark mark in MapMark.Sorted)
        {
            if (mark.Map != Camera.Map)
            {
                continue;
            }

            if (mark is MinimapItem item)
            {
                AddItem(into, inside, item);
            }
            else if (mark is MinimapLine line)
            {
                AddLine(into, inside, line);
            }
        }

        AddPlates(into, inside);
    }

    protected override void OnLateFrame()
    {
        // Backwards, because RemoveAt moves the later entries down and a forward loop would skip
        // one.
        for (int i = _kept.Count - 1; i >= 0; i--)
        {
            if (!_kept[i])
            {
                _kept.RemoveAt(i);
            }
        }

        // The camera's distance and turning change without any event, so the picture is marked as
        // out of date in each late frame.
        MarkStale();
        PlaceTexts();
    }

    private Vector2 ToLocal(Vector3 place) => Rect.Rect.Min + WorldToView(place);

    /// <summary>Metres on the map as canvas units.</summary>
    private Vector2 SizeOf(Vector2 metres, MinimapCamera? steadyFor) =>
        metres * Rect.Rect.Size / (2 * (steadyFor ? steadyFor.StartHalfSide : Camera!.HalfSide));

    private Vector2 PlaceOf(MinimapItem item, Vector2 size, out bool isAtEdge)
    {
        Vector2 place = ToLocal(item.IconPosition);
        isAtEdge = false;
        if (_kept.Count > 0 && _kept.Contains(item))
        {
            // Towards the middle, not straight to the nearest edge: the icon keeps showing the way.
            // All as far in as each other, however large: a number stays on its disc.
            Vector2 middle = Rect.Rect.Centre;
            // At least 1 each way: a map narrower than twice the edge width would otherwise give
            // zero or negative room to divide by.
            Vector2 room = Vector2.Max(Vector2.One, (Rect.Rect.Size / 2) - new Vector2(EdgeWidth));
            Vector2 away = Vector2.Abs(place - middle) / room;
            // How many times too far out the place is: on a disc by the distance from the middle,
            // else by the worse of the two axes.
            float over = Radius < 0 ? away.Length() : Math.Max(away.X, away.Y);
            isAtEdge = over > 1;
            // Dividing both axes by one number keeps the direction. On a square map of 200 the
            // room is 74; an item 148 right and 37 up has over = 2 and lands 74 right and 18.5 up.
            place = isAtEdge ? middle + ((place - middle) / over) : place;
        }

        return place;
    }

    private void AddBackground(QuadList into, in PaintState state, Sprite picture)
    {
        float half = WorldSide / 2;
        // Three corners of the world's square, north-west first, then north-east and south-west.
        // Since they pass through the camera, its zoom, centre and heading are all in the two
        // edges.
        Vector2 corner = ToPixels(state, new Vector3(-half, 0, half));
        Vector2 across = ToPixels(state, new Vector3(half, 0, half)) - corner;
        Vector2 down = ToPixels(state, new Vector3(-half, 0, -half)) - corner;
        // Rounded up to a power of two between 64 and 2048, so zooming asks for six sizes at most:
        // 700 pixels ask for 1024, 5000 for 2048.
        int side = Math.Min(LargestPicture, (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(64, across.Length())));
        Place(ref into.Add(), state, corner, across, down, Colour.White);
        ref Quad quad = ref into.AddedLast;
        Brush.Fill(into, ref quad, SpritePictures.Find(picture, side, side, covers: false), QuadKind.Picture);
    }

    private void AddItem(QuadList into, in PaintState state, MinimapItem item)
    {
        // With a camera of its own the item is measured by that camera's start zoom: 60 m on a map
        // 200 wide, starting at 500 m, is 60 * 200 / 577 = 20.8 units at any zoom. Without one it
        // grows and shrinks with the map.
        Vector2 size = SizeOf(new Vector2(item.Size.X, item.Size.Z), item.Camera);
        Vector2 place = PlaceOf(item, size, out bool isAtEdge);
        // Reaches a full size to each side, not half, to leave room for turning: a square icon at
        // 45 degrees reaches 0.71 of its side.
        if (!Rect.Rect.Overlaps(new Rect(place.X - size.X, place.Y - size.Y, size.X * 2, size.Y * 2)))
        {
            return;
        }

        Transform? source = item.Turn == IconTurn.Own ? item.Transform : item.Turn == IconTurn.Given ? item.TurnSource : null;
        // The map's own heading is taken off: what faces east on a map with east up points
        // straight up. Without a source the icon stays upright.
        float turn = source ? (MinimapCamera.HeadingOf(source.Rotation) - Camera!.Heading) * MathEx.DegreesToRadians : 0;
        (float sin, float cos) = MathF.SinCos(turn);
        // A positive turn goes clockwise: at 90 degrees up becomes (1, 0), so the icon's top
        // points right.
        Vector2 right = new Vector2(cos, -sin) * size.X;
        Vector2 up = new Vector2(sin, cos) * size.Y;
        Vector2 corner = place - (right / 2) + (up / 2);
        Vector2 origin = state.Space.Apply(corner.X, corner.Y);
        // Directions take only the axes of the space; the corner alone goes through Apply, which
        // makes it a point in pixels.
        Vector2 across = (state.Space.X * right.X) + (state.Space.Y * right.Y);
        Vector2 down = -((state.Space.X * up.X) + (state.Space.Y * up.Y));
        Place(ref into.Add(), state, origin, across, down, item.Colour);
        ref Quad quad = ref into.AddedLast;
        Sprite? sprite = isAtEdge && item.HighlightSprite ? item.HighlightSprite : item.Sprite;
        if (sprite)
        {
            int width = Math.Max(1, (int)MathF.Round(across.Length()));
            Brush.Fill(into, ref quad, SpritePictures.Find(sprite, width, Math.Max(1, (int)MathF.Round(down.Length())), covers: false), item.IsRound ? QuadKind.RoundPicture : QuadKind.Picture);
        }
        else
        {
            quad.Kind = QuadKind.Box;
        }

        if (!sprite || item.IsRound)
        {
            // Half the shorter side as radius makes a square a disc; an icon of 40 by 20 gets
            // round ends of 10.
            quad.Shape0 = quad.Shape1 = quad.Shape2 = quad.Shape3 = Math.Min(across.Length(), down.Length()) / 2;
        }
    }

    /// <summary>Each piece is a box with round ends, so that they join without gaps.</summary>
    private void AddLine(QuadList into, in PaintState state, MinimapLine line)
    {
        ReadOnlySpan<Vector3> places = line.Positions;
        if (places.Length < 2)
        {
            return;
        }

        // Never thinner than 2 pixels, so a line stays visible when zoomed out. No steady camera
        // is given, so above that its width follows the zoom.
        float width = Math.Max(2, SizeOf(new Vector2(line.Width), null).Y * state.Space.Y.Length());
        Vector2 from = ToPixels(state, places[0]);
        for (int i = 1; i < places.Length; i++)
        {
            Vector2 to = ToPixels(state, places[i]);
            Vector2 way = to - from;
            float length = way.Length();
            // Skipped without moving from, so tiny steps add up until they are worth a piece. The
            // last is drawn however short, or the line would end early.
            if (length < 0.5f && i < places.Length - 1)
            {
                continue;
            }

            way = length > 0 ? way / length : Vector2.UnitX;
            Vector2 side = new(-way.Y, way.X);
            // Set back by half the width along the line as well, and the box is longer by one
            // width. With width 4 and length 10 it is 14 by 4, its round ends centred on both
            // points.
            Vector2 corner = from - ((way + side) * (width / 2));
            // Must come before the test below: a piece outside the clip is left out, but the next
            // one still starts at its end.
            from = to;
            if (Math.Max(corner.X, to.X) + width < state.ClipLeft || Math.Min(corner.X, to.X) - width > state.ClipRight
                || Math.Max(corner.Y, to.Y) + width < state.ClipTop || Math.Min(corner.Y, to.Y) - width > state.ClipBottom)
            {
                continue;
            }

            Place(ref into.Add(), state, corner, way * (length + width), side * width, line.Colour);
            ref Quad quad = ref into.AddedLast;
            quad.Kind = QuadKind.Box;
            quad.Shape0 = quad.Shape1 = quad.Shape2 = quad.Shape3 = width / 2;
        }
    }

    /// <summary>The texts themselves are drawn after the map, as all that lies below it.</summary>
    private void AddPlates(QuadList into, in PaintState state)
    {
        for (int i = 0; i < _texts.Count; i++)
        {
            // Both come from the last PlaceTexts: a text hidden for lack of room gets no plate.
            if (_plates[i].A > 0 && _texts[i].SceneObject.ActiveSelf)
            {
                Vector3 middle = _texts[i].Rect.LocalPosition;
                Vector2 size = RoomOf(_texts[i]);
                Brush.Box(into, state, new Rect(middle.X - (size.X / 2), middle.Y - (size.Y / 2), size.X, size.Y), ColourNames.Pack(_plates[i]), GreyLevel);
                ref Quad quad = ref into.AddedLast;
                quad.Shape0 = quad.Shape1 = quad.Shape2 = quad.Shape3 = quad.Height / 4;
            }
        }
    }

    private Vector2 ToPixels(in PaintState state, Vector3 place)
    {
        Vector2 local = ToLocal(place);
        return state.Space.Apply(local.X, local.Y);
    }

    /// <summary>
    /// Sets place, size, direction, colour and clip of a quad. Kind and corner radii are left to
    /// the caller.
    /// </summary>
    private void Place(ref Quad quad, in PaintState state, Vector2 origin, Vector2 across, Vector2 down, Colour colour)
    {
        quad.OriginX = origin.X;
        quad.OriginY = origin.Y;
        // The floor keeps the divisions below from dividing by zero; they turn the edges into
        // directions of length 1.
        quad.Width = Math.Max(1e-3f, across.Length());
        quad.Height = Math.Max(1e-3f, down.Length());
        quad.AcrossX = across.X / quad.Width;
        quad.AcrossY = across.Y / quad.Width;
        quad.DownX = down.X / quad.Height;
        quad.DownY = down.Y / quad.Height;
        quad.Colour = quad.ColourBelow = ColourNames.Fade(ColourNames.Pack(colour), state.Alpha);
        quad.Grey = GreyLevel;
        quad.FillAmount = 1;
        Brush.Clip(ref quad, state);
    }

    /// <summary>Texts are elements of their own below the map, reused from frame to frame.</summary>
    private void PlaceTexts()
    {
        int used = 0;
        if (Camera)
        {
            // Those that make way come last: then they know for whom.
            used = PlaceTexts(used, makeWay: false);
            used = PlaceTexts(used, makeWay: true);
        }

        // Left over from a frame with more texts: hidden, not destroyed, so they can serve again.
        for (int i = used; i < _texts.Count; i++)
        {
            _texts[i].SceneObject.SetActive(false);
        }
    }

    private int PlaceTexts(int used, bool makeWay)
    {
        // By number: to find a free place, the marks are sorted again meanwhile.
        List<MapMark> marks = MapMark.Sorted;
        for (int i = 0; i < marks.Count; i++)
        {
            if (marks[i] is MinimapText text && text.Map == Camera!.Map && text.MakesWay == makeWay)
            {
                // A number is used up even when Show hides the text, so numbers have no gaps and
                // at most one element is made at a time.
                Show(text, used++);
            }
        }

        return used;
    }

    private void Show(MinimapText source, int number)
    {
        if (number == _texts.Count)
        {
            Text made = SceneObject.AddChild("Text").AddComponent<Text>();
            made.Alignment = TextAlignment.MiddleCentre;
            _texts.Add(made);
            _plates.Add(default);
        }

        Text text = _texts[number];
        Vector2 place = ToLocal(source.Transform.Position + source.Offset);
        if (text.Value != source.Text)
        {
            text.Value = source.Text;
        }

        text.Colour = source.Colour;
        _plates[number] = source.Plate;
        // Value and size must be set before RoomOf is asked, as it measures the text by them.
        text.Size = MathF.Round(SizeOf(new Vector2(source.Size), source.Camera).Y);
        bool isFree = true;
        if (source.MakesWay)
        {
            Vector2 size = RoomOf(text);
            isFree = IsFree(place, size, number);
            if (!isFree)
            {
                // The second try mirrors the offset: 30 m north of the object becomes 30 m south.
                place = ToLocal(source.Transform.Position - source.Offset);
                isFree = IsFree(place, size, number);
            }
        }

        text.Rect.LocalPosition = new Vector3(place, 0);
        // Its middle must be on the map. A hidden text does not block those after it.
        text.SceneObject.SetActive(isFree && Rect.Rect.Contains(place));
    }

    /// <summary>With its plate, canvas units.</summary>
    private static Vector2 RoomOf(Text text) => new(text.PreferredWidth + (text.Size * 0.5f), text.Size * 1.3f);

    /// <summary>Neither a text before this one nor an icon that can be tapped is there.</summary>
    private bool IsFree(Vector2 middle, Vector2 size, int number)
    {
        // Only lower numbers: later elements still hold the last frame's places.
        for (int i = 0; i < number; i++)
        {
            Text other = _texts[i];
            if (other.SceneObject.ActiveSelf && Meets(new Vector2(other.Rect.LocalPosition.X, other.Rect.LocalPosition.Y), RoomOf(other)))
            {
                return false;
            }
        }

        foreach (MapMark mark in MapMark.Sorted)
        {
            // The icon of the text's own object counts too, so the offset has to clear it.
            if (mark is MinimapItem { IsTappable: true } item && item.Map == Camera!.Map)
            {
                Vector2 icon = SizeOf(new Vector2(item.Size.X, item.Size.Z), item.Camera);
                if (Meets(PlaceOf(item, icon, out _), icon))
                {
                    return false;
                }
            }
        }

        return true;

        bool Meets(Vector2 place, Vector2 extent)
        {
            // Twice the distance against the sum of both sizes: widths of 40 and 20 meet below 30
            // apart, and merely touching is free.
            Vector2 away = Vector2.Abs(place - middle) * 2;
            return away.X < size.X + extent.X && away.Y < size.Y + extent.Y;
        }
    }
}
