namespace Tovan.Engine;

/// <summary>The named axes and buttons, and what moves them.</summary>
internal static class InputAxes
{
    /// <summary>Pointer pixels count as this much of an axis: one unit turns the hall's camera by five degrees.</summary>
    private const float PointerScale = 0.05f;

    private static readonly Dictionary<string, Func<float>> s_axes = new()
    {
        ["Horizontal"] = static () => Either(Pair(Key.A, Key.D), Pair(Key.Left, Key.Right)),
        ["Vertical"] = static () => Either(Pair(Key.S, Key.W), Pair(Key.Down, Key.Up)),
        ["Steer"] = static () => Input.PadAxis(PadAxis.LeftX),
        ["Acceleration"] = static () => Input.PadAxis(PadAxis.RightTrigger),
        ["BrakeReverse"] = static () => Input.PadAxis(PadAxis.LeftTrigger),
        ["Pitch"] = static () => -Input.PadAxis(PadAxis.LeftY),
        ["Mouse X"] = static () => Input.PointerDelta.X * PointerScale,
        ["Mouse Y"] = static () => Input.PointerDelta.Y * PointerScale,
        ["Mouse ScrollWheel"] = static () => Input.Wheel * 0.1f,
        ["DpadX"] = static () => Pair(Key.PadLeft, Key.PadRight),
        ["DpadY"] = static () => Pair(Key.PadDown, Key.PadUp),
    };

    private static readonly Dictionary<string, Key> s_buttons = new()
    {
        ["NextGear"] = Key.PadRightShoulder,
        ["PrevGear"] = Key.PadLeftShoulder,
        ["HandBrake"] = Key.PadSouth,
        ["Boost"] = Key.PadEast,
        ["ChangeView"] = Key.PadRightStick,
        ["SwitchLights"] = Key.PadLeftStick,

        // The display has a button that takes the car back, and one for repairs.
        ["ResetCar"] = Key.None,
        ["RestoreCar"] = Key.None,
        ["SwitchAlarm"] = Key.PadDown,
        ["SwitchLeftTurnLights"] = Key.PadLeft,
        ["SwitchRightTurnLights"] = Key.PadRight,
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

    private static float Pair(Key less, Key more) => (Input.IsHeld(more) ? 1 : 0) - (Input.IsHeld(less) ? 1 : 0);

    private static float Either(float a, float b) => a != 0 ? a : b;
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
