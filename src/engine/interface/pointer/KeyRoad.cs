using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>Brings keys to the buttons that name them.</summary>
internal static class KeyRoad
{
    private static readonly List<ButtonKeys> s_all = [];
    private static readonly List<ButtonKeys> s_beginning = [];
    private static bool s_isInstalled;

    public static void Add(ButtonKeys button)
    {
        if (!s_isInstalled)
        {
            // Right behind the pointers, and before a text field lets go of the keyboard.
            s_isInstalled = true;
            FrameLoop.AddHook(FramePhase.FrameBegin, Run, order: -499);
            FrameLoop.Resetting += s_all.Clear;
        }

        s_all.Add(button);
    }

    public static void Remove(ButtonKeys button)
    {
        s_all.Remove(button);
        button.Pressing = Key.None;
    }

    private static void Run()
    {
        // SPEED: backwards and by index, since a press may switch any of them off.
        for (int i = s_all.Count - 1; i >= 0; i--)
        {
            if (i < s_all.Count && s_all[i].Pressing != Key.None)
            {
                Release(s_all[i]);
            }
        }

        foreach (ButtonKeys button in s_all)
        {
            if (FindPressed(button) is var key && key != Key.None && button.Pressing == Key.None && IsReachable(button) && !IsAnotherInFront(button, key))
            {
                button.Pressing = key;
                s_beginning.Add(button);
            }
        }

        foreach (ButtonKeys button in s_beginning)
        {
            PointerEvents.Send<IPointerEnter>(button.SceneObject, button.Pointer, static (h, p) => h.OnPointerEnter(p));
            PointerEvents.Send<IPointerDown>(button.SceneObject, button.Pointer, static (h, p) => h.OnPointerDown(p));
        }

        s_beginning.Clear();
    }

    private static void Release(ButtonKeys button)
    {
        if (Input.IsDown(button.Pressing))
        {
            return;
        }

        bool isClick = !Input.IsTyping && IsReachable(button);
        button.Pressing = Key.None;
        PointerEvents.Send<IPointerUp>(button.SceneObject, button.Pointer, static (h, p) => h.OnPointerUp(p));
        if (isClick)
        {
            button.Pointer.ClickTime = Clock.UnscaledTime;
            PointerEvents.Send<IPointerClick>(button.SceneObject, button.Pointer, static (h, p) => h.OnPointerClick(p));
        }

        PointerEvents.Send<IPointerExit>(button.SceneObject, button.Pointer, static (h, p) => h.OnPointerExit(p));
    }

    private static Key FindPressed(ButtonKeys button)
    {
        foreach (Key key in button.Keys)
        {
            if (button.JoinsHeldKeys ? Input.IsHeld(key) : Input.WasPressed(key))
            {
                return key;
            }
        }

        return Key.None;
    }

    /// <summary>A pointer would meet it in its middle or, where its own panel lies on it as on a dark ground, in its corner.</summary>
    private static bool IsReachable(ButtonKeys button)
    {
        if (button.GetComponent<Selectable>() is { CanInteract: false } || Canvas.RootOf(button.Transform) is not { } canvas)
        {
            return false;
        }

        Maths.Rect area = ((RectTransform)button.Transform).Rect;
        return Meets(button, canvas, area.Centre) || Meets(button, canvas, new Vector2(area.X + 2, area.YMax - 2));
    }

    private static bool Meets(ButtonKeys button, Canvas canvas, Vector2 point)
    {
        button.Pointer.Position = button.Pointer.PressPosition = ((RectTransform)button.Transform).LocalToScreen(point, canvas);
        return Canvases.FindFirst(button.Pointer.Position) is { } met && met.IsChildOf(button.Transform);
    }

    private static bool IsAnotherInFront(ButtonKeys button, Key key)
    {
        foreach (ButtonKeys other in s_all)
        {
            if (other != button && other.Keys.Contains(key) && IsInFront(other.Transform, button.Transform) && IsReachable(other))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Drawn later: on a canvas with a higher order, or further on in the tree.</summary>
    private static bool IsInFront(Transform a, Transform b)
    {
        int order = Canvas.RootOf(a)?.Order ?? 0;
        int otherOrder = Canvas.RootOf(b)?.Order ?? 0;
        if (order != otherOrder)
        {
            return order > otherOrder;
        }

        int depth = DepthOf(a);
        int otherDepth = DepthOf(b);
        for (; depth > otherDepth; depth--)
        {
            a = a.Parent!;
        }

        for (; otherDepth > depth; otherDepth--)
        {
            b = b.Parent!;
        }

        while (a.Parent is { } parent && !ReferenceEquals(parent, b.Parent))
        {
            a = parent;
            b = b.Parent!;
        }

        return a.SiblingIndex > b.SiblingIndex;
    }

    private static int DepthOf(Transform node)
    {
        int depth = 0;
        for (Transform? at = node.Parent; at is not null; at = at.Parent)
        {
            depth++;
        }

        return depth;
    }
}
