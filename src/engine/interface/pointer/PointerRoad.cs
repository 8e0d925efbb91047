using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Brings fingers, mouse and wheel to the elements they meet, in a fixed order: enter, down; up, click, end of drag, exit.</summary>
public static class PointerRoad
{
    /// <summary>Pixels that a press may wander before it counts as a drag.</summary>
    public const float DragThreshold = 10;

    /// <summary>Some press everything twice: within so long a second click must not undo the first. A slow machine tells of it some frames later.</summary>
    public const double DoubleClickSeconds = 0.8;

    private static readonly List<Press> s_presses = [];
    private static readonly PointerEvent s_free = new();
    private static Selectable? s_hovered;

    /// <summary>A press and release met no element that handles clicks; also while time stands still.</summary>
    public static event Action? ClickedOutside;

    /// <summary>True while a window point (pixels, origin lower left) lies over any element that takes hits.</summary>
    public static bool IsOverInterface(Vector2 screenPoint) => Canvases.FindFirst(screenPoint) is not null;

    /// <summary>The press of this finger began on the interface: it never reaches the stage.</summary>
    public static bool IsHeldByInterface(int finger)
    {
        foreach (Press press in s_presses)
        {
            if (press.Pointer.PointerId == finger)
            {
                return press.BeganOnInterface;
            }
        }

        return false;
    }

    /// <summary>What this finger holds down; none once it scrolls a list instead.</summary>
    public static SceneObject? PressedBy(int finger)
    {
        foreach (Press press in s_presses)
        {
            if (press.Pointer.PointerId == finger)
            {
                return press.Pointer.Pressed;
            }
        }

        return null;
    }

    internal static void Run()
    {
        IReadOnlyList<Touch> touches = Input.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            Follow(touches[i]);
        }

        Hover(touches.Count > 0);
        if (Input.Wheel != 0)
        {
            s_free.Position = Input.PointerPosition;
            s_free.Wheel = Input.Wheel;
            s_free.Over = ObjectAt(s_free.Position);
            PointerEvents.Send<IMouseWheel>(PointerEvents.FindHandler<IMouseWheel>(s_free.Over), s_free, static (h, p) => h.OnWheel(p));
        }

        ControlMotion.Run();
    }

    internal static void Clear()
    {
        s_presses.Clear();
        s_hovered = null;
        ClickedOutside = null;
        ControlMotion.Clear();
    }

    private static SceneObject? ObjectAt(Vector2 position) => Canvases.FindFirst(position) is { } found ? found.SceneObject : null;

    private static void Follow(in Touch touch)
    {
        Press? press = null;
        foreach (Press known in s_presses)
        {
            press = known.Pointer.PointerId == touch.Id ? known : press;
        }

        if (press is null)
        {
            s_presses.Add(press = new Press { Pointer = new PointerEvent { PointerId = touch.Id } });
        }

        PointerEvent pointer = press.Pointer;
        pointer.Delta = touch.Delta;
        pointer.Position = touch.Position;
        pointer.Over = ObjectAt(touch.Position);
        if (!press.IsDown)
        {
            Begin(press, touch.StartPosition);
        }

        MoveOver(press, PointerEvents.FindHandler<IPointerEnter>(pointer.Over));
        if (touch.Delta != Vector2.Zero)
        {
            Drag(press);
        }

        if (touch.Phase == TouchPhase.Ended)
        {
            End(press);
        }
    }

    private static void Begin(Press press, Vector2 from)
    {
        PointerEvent pointer = press.Pointer;
        press.IsDown = true;
        press.IsClickLost = false;
        press.BeganOnInterface = pointer.Over is not null;
        pointer.PressPosition = from;
        pointer.IsDragging = false;
        MoveOver(press, PointerEvents.FindHandler<IPointerEnter>(pointer.Over));
        InputField.LeaveUnlessIn(pointer.Over);
        press.ClickTarget = PointerEvents.FindHandler<IPointerClick>(pointer.Over);
        pointer.Pressed = PointerEvents.FindHandler<IPointerDown>(pointer.Over);
        pointer.Dragged = PointerEvents.FindHandler<IDrag>(pointer.Over);
        PointerEvents.Send<IPointerDown>(pointer.Pressed, pointer, static (h, p) => h.OnPointerDown(p));
        PointerEvents.Send<IDragReady>(pointer.Dragged, pointer, static (h, p) => h.OnDragReady(p));
    }

    private static void MoveOver(Press press, SceneObject? entered)
    {
        if (ReferenceEquals(press.Entered, entered))
        {
            return;
        }

        PointerEvents.Send<IPointerExit>(press.Entered, press.Pointer, static (h, p) => h.OnPointerExit(p));
        press.Entered = entered;
        PointerEvents.Send<IPointerEnter>(entered, press.Pointer, static (h, p) => h.OnPointerEnter(p));
    }

    private static void Drag(Press press)
    {
        PointerEvent pointer = press.Pointer;
        if (!pointer.Dragged)
        {
            return;
        }

        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold)
            {
                return;
            }

            pointer.IsDragging = true;
            if (!ReferenceEquals(pointer.Pressed, pointer.Dragged))
            {
                // A list begins to scroll under a pressed button: the button lets go and will not click.
                PointerEvents.Send<IPointerUp>(pointer.Pressed, pointer, static (h, p) => h.OnPointerUp(p));
                pointer.Pressed = null;
                press.IsClickLost = !ReferenceEquals(press.ClickTarget, pointer.Dragged);
            }

            PointerEvents.Send<IDragBegin>(pointer.Dragged, pointer, static (h, p) => h.OnDragBegin(p));
        }

        PointerEvents.Send<IDrag>(pointer.Dragged, pointer, static (h, p) => h.OnDrag(p));
    }

    private static void End(Press press)
    {
        PointerEvent pointer = press.Pointer;
        PointerEvents.Send<IPointerUp>(pointer.Pressed, pointer, static (h, p) => h.OnPointerUp(p));
        SceneObject? clicked = PointerEvents.FindHandler<IPointerClick>(pointer.Over);
        if (clicked is not null && !press.IsClickLost && ReferenceEquals(clicked, press.ClickTarget))
        {
            pointer.ClickTime = Clock.UnscaledTime;
            PointerEvents.Send<IPointerClick>(clicked, pointer, static (h, p) => h.OnPointerClick(p));
        }
        else if (clicked is null && press.ClickTarget is null && ClickedOutside is { } outside)
        {
            Guard.Run(outside);
        }

        if (pointer.IsDragging)
        {
            PointerEvents.Send<IDragEnd>(pointer.Dragged, pointer, static (h, p) => h.OnDragEnd(p));
        }

        MoveOver(press, null);
        press.IsDown = false;
        press.BeganOnInterface = false;
        press.ClickTarget = pointer.Pressed = pointer.Dragged = null;
        pointer.IsDragging = false;
    }

    /// <summary>A free mouse only changes looks: its enter and exit would steer the car.</summary>
    private static void Hover(bool isPressed)
    {
        SceneObject? over = isPressed || Input.IsPointerUnknown ? null : PointerEvents.FindHandler<IPointerDown>(ObjectAt(Input.PointerPosition));
        Selectable? hovered = over is null ? null : over.GetComponent<Selectable>();
        if (ReferenceEquals(hovered, s_hovered))
        {
            return;
        }

        if (s_hovered)
        {
            s_hovered.SetHovered(false);
        }

        s_hovered = hovered;
        if (hovered is not null)
        {
            hovered.SetHovered(true);
        }
    }

    /// <summary>One finger from its press to its release.</summary>
    private sealed class Press
    {
        public required PointerEvent Pointer { get; init; }

        public bool IsDown { get; set; }

        public bool BeganOnInterface { get; set; }

        public bool IsClickLost { get; set; }

        public SceneObject? Entered { get; set; }

        public SceneObject? ClickTarget { get; set; }
    }
}
