using System.Numerics;
using Raylib_cs;
using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>Reads the real keyboard, mouse and gamepad from the window.</summary>
internal static class InputDevices
{
    private static readonly Key[] s_keyboard = [.. Enum.GetValues<Key>().Where(static k => k is > Key.None and < Key.MouseLeft)];
    private static readonly Key[] s_padButtons = [.. Enum.GetValues<Key>().Where(static k => k is >= Key.PadUp and <= Key.PadRightStick and not (Key.PadLeftTrigger or Key.PadRightTrigger))];

    private static readonly ButtonFrames[] s_mouse = [new(), new(), new()];
    private static PressListener? s_presses;
    private static readonly Gamepads s_pads = new();
    private static int s_generation;
    private static bool s_hasPad;

    public static void Read()
    {
        if (!Window.IsOpen)
        {
            return;
        }

        ReadKeyboard();
        ReadMouse();

        ReadPads();
    }

    public static float Axis(PadAxis axis) => Window.IsOpen && s_hasPad ? s_pads.Axis(axis) : 0;

    public static string ReadClipboard() => Window.IsOpen ? Raylib.GetClipboardText_() : "";

    public static void WriteClipboard(string text)
    {
        if (Window.IsOpen)
        {
            Raylib.SetClipboardText(text);
        }
    }

    private static void ReadKeyboard()
    {
        KeyboardLayout.Refresh();

        // A key that went down and up between two frames shows only in this queue.
        for (int code = Raylib.GetKeyPressed(); code != 0; code = Raylib.GetKeyPressed())
        {
            if (code < (int)Key.MouseLeft)
            {
                Input.TakeKey(KeyboardLayout.MeantBy((Key)code), true);
            }
        }

        LostKeys.Find();
        foreach (Key key in s_keyboard)
        {
            Key place = KeyboardLayout.PlaceOf(key);
            Change(key, Raylib.IsKeyDown((KeyboardKey)place) && !LostKeys.Has(place));
        }

        Span<char> units = stackalloc char[2];
        for (int code = Raylib.GetCharPressed(); code != 0; code = Raylib.GetCharPressed())
        {
            if (!System.Text.Rune.TryCreate(code, out System.Text.Rune rune))
            {
                continue;
            }

            foreach (char unit in units[..rune.EncodeToUtf16(units)])
            {
                Input.TakeCharacter(unit);
            }
        }
    }

    private static void ReadMouse()
    {
        Vector2 position = Raylib.GetMousePosition();
        float scale = Raylib.GetScreenHeight() > 0 ? Window.Height / (float)Raylib.GetScreenHeight() : 1;
        position = new Vector2(position.X * scale, Window.Height - (position.Y * scale));
        if (Raylib.GetMouseDelta() != Vector2.Zero || Input.IsPointerUnknown)
        {
            Input.TakePointer(position);
        }

        Span<int> presses = stackalloc int[s_mouse.Length];
        ReadPresses(presses);
        if (s_mouse[0].Read(Raylib.IsMouseButtonDown(MouseButton.Left), presses[0]))
        {
            Input.TakeFinger(0, position, s_mouse[0].IsDown);
        }

        s_mouse[1].Read(Raylib.IsMouseButtonDown(MouseButton.Middle), presses[1]);
        s_mouse[2].Read(Raylib.IsMouseButtonDown(MouseButton.Right), presses[2]);
        Change(Key.MouseMiddle, s_mouse[1].IsDown);
        Change(Key.MouseRight, s_mouse[2].IsDown);
        Input.TakeWheel(Raylib.GetMouseWheelMove());
    }

    private static void ReadPads()
    {
        // They speak to every window: only the one in front listens, and elsewhere their buttons are let go.
        s_hasPad = Raylib.IsWindowFocused();
        Span<float> axes = stackalloc float[Gamepads.Axes];
        for (int pad = 0; pad < Gamepads.Most; pad++)
        {
            if (!Raylib.IsGamepadAvailable(pad))
            {
                s_pads.Remove(pad);
                continue;
            }

            for (int i = 0; i < axes.Length; i++)
            {
                axes[i] = Raylib.GetGamepadAxisMovement(pad, (GamepadAxis)i);
            }

            uint buttons = 0;
            foreach (Key button in s_padButtons)
            {
                buttons |= Raylib.IsGamepadButtonDown(pad, (GamepadButton)(button - Key.PadUp + 1)) ? Gamepads.Bit(button) : 0;
            }

            s_pads.Take(pad, axes, buttons);
        }

        foreach (Key button in s_padButtons)
        {
            Change(button, s_hasPad && s_pads.IsDown(button));
        }
    }

    /// <summary>The system tells of presses in all windows: those elsewhere are passed over.</summary>
    private static void ReadPresses(Span<int> presses)
    {
        if (s_generation != Gl.Generation)
        {
            s_generation = Gl.Generation;
            s_presses ??= PressListener.Open();
        }

        s_presses?.Read(presses);
        if (!Raylib.IsWindowFocused() || !Raylib.IsCursorOnScreen())
        {
            presses.Clear();
        }
    }

    private static void Change(Key key, bool isDown)
    {
        if (isDown != Input.IsKnownDown(key) && (isDown || !Input.IsFed(key)))
        {
            Input.TakeKey(key, isDown);
        }
    }
}
