using System.Text;
using Raylib_cs;

namespace Tovan.Engine;

/// <summary>Makes do with the state that the window library keeps, where the system itself cannot be heard.</summary>
internal sealed class StateListener : IInputListener
{
    private static readonly (Key Key, MouseButton Button)[] s_buttons = [(Key.MouseLeft, MouseButton.Left), (Key.MouseMiddle, MouseButton.Middle), (Key.MouseRight, MouseButton.Right)];

    private readonly List<Rune> _typed = [];

    public void Read(List<InputEvent> heard, in KeySet held)
    {
        // A key that went down and up between two frames shows only in this queue.
        KeySet told = held;
        for (int code = Raylib.GetKeyPressed(); code != 0; code = Raylib.GetKeyPressed())
        {
            told.Add((Key)code);
            heard.Add(new InputEvent { Key = (Key)code, IsDown = true });
        }

        _typed.Clear();
        WindowText.Read(_typed);
        foreach (Rune rune in _typed)
        {
            WindowText.Tell(rune, heard);
        }

        for (Key key = Key.Space; key < Key.MouseLeft; key++)
        {
            Compare(key, Raylib.IsKeyDown((KeyboardKey)key));
        }

        foreach ((Key key, MouseButton button) in s_buttons)
        {
            Compare(key, Raylib.IsMouseButtonDown(button));
        }

        if (Raylib.GetMouseWheelMove() is not 0 and var notches)
        {
            heard.Add(new InputEvent { Notches = notches, Position = InputDevices.Pointer });
        }

        void Compare(Key key, bool isDown)
        {
            if (isDown != told.Has(key))
            {
                heard.Add(new InputEvent { Key = key, IsDown = isDown, Position = InputDevices.Pointer });
            }
        }
    }
}
