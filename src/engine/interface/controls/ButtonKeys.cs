namespace Tovan.Engine.Interface;

/// <summary>Lets keys and gamepad buttons press its element as a finger would.</summary>
/// <remarks>Not while a text field has the focus, nor where anything lies over the element. Of several elements with one key the front one is pressed, and nobody behind it hears of the key, the car neither.</remarks>
public sealed class ButtonKeys : KeyListener
{
    /// <summary>It shows what the car does: the key reaches both, also one that is down already when the button comes.</summary>
    public bool SharesWithCar { get; set; }

    /// <summary>A button before it has the same key, so that its own is not shown.</summary>
    public bool IsCovered { get; internal set; }

    /// <summary>The key that presses it now.</summary>
    internal Key Pressing { get; set; }

    internal PointerEvent Pointer { get; } = new() { PointerId = -1 };

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Pressing = Key.None;
    }
}
