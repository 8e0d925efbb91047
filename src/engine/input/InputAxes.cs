namespace Tovan.Engine;

/// <summary>The named axes and buttons, and what moves them.</summary>
internal static class InputAxes
{
    /// <summary>Pointer pixels count as this much of an axis: one unit turns the hall's camera by five degrees.</summary>
    private const float PointerScale = 0.05f;

    // SPEED: read several times a frame.
    private static readonly Key[] s_left = OnKeyboard("SteerLeft");
    private static readonly Key[] s_right = OnKeyboard("SteerRight");
    private static readonly Key[] s_forward = OnKeyboard("Accelerate");
    private static readonly Key[] s_back = OnKeyboard("BrakeReverse");

    private static readonly Dictionary<string, Func<float>> s_axes = new()
    {
        ["Horizontal"] = static () => Pair(s_left, s_right),
        ["Vertical"] = static () => Pair(s_back, s_forward),
        ["Steer"] = static () => Stick(PadAxis.LeftX),
        ["Acceleration"] = static () => Stick(PadAxis.RightTrigger),
        ["BrakeReverse"] = static () => Stick(PadAxis.LeftTrigger),
        ["Pitch"] = static () => -Stick(PadAxis.LeftY),
        ["Mouse X"] = static () => Input.PointerDelta.X * PointerScale,
        ["Mouse Y"] = static () => Input.PointerDelta.Y * PointerScale,
        ["Mouse ScrollWheel"] = static () => Input.Wheel * 0.1f,
        ["DpadX"] = static () => Pair([Key.PadLeft], [Key.PadRight]),
        ["DpadY"] = static () => Pair([Key.PadDown], [Key.PadUp]),
    };

    /// <summary>Gamepad commands of the car. For the last two the display has buttons, so that they cost what they should.</summary>
    private static readonly Dictionary<string, Key> s_buttons = new()
    {
        ["NextGear"] = KeyBindings.ButtonOf("NextGear"),
        ["PrevGear"] = KeyBindings.ButtonOf("PrevGear"),
        ["HandBrake"] = KeyBindings.ButtonOf("HandBrake"),
        ["Boost"] = KeyBindings.ButtonOf("Boost"),
        ["ChangeView"] = KeyBindings.ButtonOf("ChangeView"),
        ["SwitchLights"] = KeyBindings.ButtonOf("SwitchLights"),
        ["SwitchAlarm"] = KeyBindings.ButtonOf("SwitchAlarm"),
        ["SwitchLeftTurnLights"] = KeyBindings.ButtonOf("SwitchLeftTurnLights"),
        ["SwitchRightTurnLights"] = KeyBindings.ButtonOf("SwitchRightTurnLights"),
        ["ResetCar"] = Key.None,
        ["RestoreCar"] = Key.None,
        ["Submit"] = Key.Enter,
        ["Cancel"] = Key.Escape,
    };

    private static readonly HashSet<string> s_reported = [];

    public static float Read(string name) => s_axes.TryGetValue(name, out Func<float>? read) ? read() : Missing(name);

    public static Key Button(string name)
    {
        if (!s_buttons.TryGetValue(name, out Key key))
        {
            Missing(name);
        }

        return key;
    }

    private static float Missing(string name)
    {
        if (s_reported.Add(name))
        {
            Log.Warning($"There is no input axis or button '{name}'.");
        }

        return 0;
    }

    private static Key[] OnKeyboard(string name) => [.. KeyBindings.Of(name).Where(static key => key < Key.MouseLeft)];

    private static float Pair(ReadOnlySpan<Key> less, ReadOnlySpan<Key> more) => (IsAnyHeld(more) ? 1 : 0) - (IsAnyHeld(less) ? 1 : 0);

    private static bool IsAnyHeld(ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys)
        {
            if (Input.IsHeld(key))
            {
                return true;
            }
        }

        return false;
    }

    private static float Stick(PadAxis axis) => Input.IsRoadCovered ? 0 : Input.PadAxis(axis);
}

/// <summary>The sticks and triggers of a gamepad, numbered as the window numbers them.</summary>
public enum PadAxis
{
    LeftX,
    LeftY,
    RightX,
    RightY,
    LeftTrigger,
    RightTrigger,
}
