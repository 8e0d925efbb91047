namespace Tovan.Engine.Interface;

/// <summary>Lets keys and gamepad buttons press its element as a finger would.</summary>
/// <remarks>Not while a text field has the focus, nor where anything lies over the element. Of several elements with one key the front one is pressed.</remarks>
public sealed class ButtonKeys : Component
{
    public List<Key> Keys { get; set; } = [];

    /// <summary>It is made to be held: a key that is down already when the button can be reached presses it too.</summary>
    public bool JoinsHeldKeys { get; set; }

    /// <summary>The first key, as key caps show it.</summary>
    public string Label => Keys.Count == 0 ? "" : KeyLabels.LabelOf(Keys[0]);

    /// <summary>The key that presses it now.</summary>
    internal Key Pressing { get; set; }

    internal PointerEvent Pointer { get; } = new() { PointerId = -1 };

    protected override void OnEnabled() => KeyRoad.Add(this);

    protected override void OnDisabled() => KeyRoad.Remove(this);
}
