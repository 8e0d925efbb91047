using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tovan.Engine;

/// <summary>Notes each press as it comes from X, with its place and what was held with it: the window library keeps only the state that a frame ends with.</summary>
internal sealed unsafe class XInputListener : IInputListener
{
    private const int KeyPress = 2, KeyRelease = 3, ButtonPress = 4, ButtonRelease = 5;
    private const uint ControlMask = 1 << 2, AltMask = 1 << 3, SystemMask = 1 << 6;
    private const int WheelUp = 4, WheelDown = 5;

    // Nobody feels a tenth of a second, and each question waits for the X server.
    private const double SecondsBetweenQuestions = 0.1;

    // Xlib tells of them inside its own lock, mostly on the main thread.
    private static readonly Lock s_lock = new();
    private static readonly List<Noted> s_noted = [];
    private static delegate* unmanaged[Cdecl]<nint, Event*, nint, int> s_usual;

    private readonly List<Noted> _now = [];
    private readonly List<Rune> _typed = [];
    private readonly nint _display;
    private double _askedAt = double.NegativeInfinity;

    private XInputListener(nint display)
    {
        _display = display;
        for (int kind = KeyPress; kind <= ButtonRelease; kind++)
        {
            s_usual = XESetWireToEvent(display, kind, &Note);
        }
    }

    /// <summary>To be called where the window is drawn. None where X cannot tell.</summary>
    public static XInputListener? Open()
    {
        try
        {
            return glXGetCurrentDisplay() is not 0 and var display ? new XInputListener(display) : null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    public void Read(List<InputEvent> heard, in KeySet held)
    {
        // What X has but the window has not read yet waits, since its characters are still to come.
        if (XEventsQueued(_display, 0) == 0)
        {
            lock (s_lock)
            {
                _now.AddRange(s_noted);
                s_noted.Clear();
            }
        }

        Tell(heard);
        _now.Clear();
        FindLost(heard, held);
    }

    /// <summary>Characters come from the window, which knows accents and other ways to write, but not between which keys. So the last one belongs to the last key that writes, and so on; what is left comes from keys of earlier frames.</summary>
    private void Tell(List<InputEvent> heard)
    {
        int writing = 0;
        foreach (Noted noted in _now)
        {
            writing += noted.Writes ? 1 : 0;
        }

        _typed.Clear();
        WindowText.Read(_typed);
        int told = 0;
        TellUntil(_typed.Count - writing);
        foreach (Noted noted in _now)
        {
            heard.Add(noted.ToEvent());
            if (noted.Writes)
            {
                TellUntil(_typed.Count - --writing);
            }
        }

        void TellUntil(int end)
        {
            for (; told < end; told++)
            {
                WindowText.Tell(_typed[told], heard);
            }
        }
    }

    /// <summary>While the desktop has the keyboard, as when a window is dragged or its menu is open, the window hears of no key that is let go.</summary>
    private void FindLost(List<InputEvent> heard, in KeySet held)
    {
        if (!held.HasAny || Clock.RealTime - _askedAt < SecondsBetweenQuestions)
        {
            return;
        }

        _askedAt = Clock.RealTime;
        KeySet really = XKeys.Held();
        for (Key key = Key.Space; key < Key.MouseLeft; key++)
        {
            if (held.Has(key) && !really.Has(key))
            {
                heard.Add(new InputEvent { Key = key });
            }
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Note(nint display, Event* told, nint wire)
    {
        int isWanted = s_usual(display, told, wire);
        lock (s_lock)
        {
            s_noted.Add(new Noted(told->Type, told->Code, told->State, told->X, told->Y));
        }

        return isWanted;
    }

    [DllImport("libGL.so.1")]
    private static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    private static extern int XEventsQueued(nint display, int mode);

    [DllImport("libX11.so.6")]
    private static extern delegate* unmanaged[Cdecl]<nint, Event*, nint, int> XESetWireToEvent(nint display, int kind, delegate* unmanaged[Cdecl]<nint, Event*, nint, int> read);

    private readonly record struct Noted(int Kind, int Code, uint State, int X, int Y)
    {
        private bool IsOfButton => Kind >= ButtonPress;

        public bool Writes => Kind == KeyPress && (State & (ControlMask | AltMask)) == 0 && XKeys.PlaceOf(Code) is (> Key.None and < Key.Escape) or (>= Key.Keypad0 and <= Key.KeypadAdd);

        public InputEvent ToEvent()
        {
            Vector2 position = IsOfButton ? InputDevices.ToPicture(new Vector2(X, Y)) : Vector2.Zero;
            bool isDown = Kind is KeyPress or ButtonPress;
            return IsOfButton && Code is WheelUp or WheelDown
                ? new InputEvent { Position = position, Notches = !isDown ? 0 : Code == WheelUp ? 1 : -1 }
                : new InputEvent { Key = IsOfButton ? ButtonOf(Code) : XKeys.PlaceOf(Code), IsDown = isDown, IsForDesktop = !IsOfButton && (State & (AltMask | SystemMask)) != 0, Position = position };
        }

        private static Key ButtonOf(int code) => code switch
        {
            1 => Key.MouseLeft,
            2 => Key.MouseMiddle,
            3 => Key.MouseRight,
            _ => Key.None,
        };
    }

    /// <summary>Of a key or a button.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(64)]
        public int X;

        [FieldOffset(68)]
        public int Y;

        [FieldOffset(80)]
        public uint State;

        [FieldOffset(84)]
        public int Code;
    }
}
