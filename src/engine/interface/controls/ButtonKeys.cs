namespace Tovan.Engine.Interface;

/// <summary>Lets keys and gamepad buttons press its element as a finger would.</summary>
/// <remarks>Not while a text field has the focus, nor where anything lies over the element. Of several elements with one key the front one is pressed, and nobody behind it hears of the key, the car neither.</remarks>
public sealed class ButtonKeys : KeyListener
{
    private long _switchedOffIn = -1;

    /// <summary>It shows what the car does: the key reaches both, also one that is down already when the button comes.</summary>
    public bool SharesWithCar { get; set; }

    /// <summary>A button before it has the same key, so that its own is not shown.</summary>
    public bool IsCovered { get; internal set; }

    /// <summary>How long the player must have been able to see it before it hears a key that another screen has just heard.</summary>
    public double SecondsToSee { get; set; } = 1.2;

    /// <summary>In frame time.</summary>
    internal double SeenSince { get; set; }

    /// <summary>The key that presses it now.</summary>
    internal Key Pressing { get; set; }

    internal PointerEvent Pointer { get; } = new() { PointerId = -1 };

    /// <summary>A list that fills its rows anew switches them off and on: the press goes on, as that of a pointer does.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (_switchedOffIn != Clock.FrameNumber)
        {
            Pressing = Key.None;
            SeenSince = Clock.UnscaledTime;
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _switchedOffIn = Clock.FrameNumber;
    }
}
