namespace Tovan.Engine.Interface;

/// <summary>Keys that a sheet reads by itself, such as arrows that choose: as long as it can be reached, they are its own.</summary>
public sealed class SheetKeys : KeyListener
{
    private readonly HashSet<Key> _held = [];
    private readonly HashSet<Key> _pressed = [];

    /// <summary>It lies before the road, or the camera is elsewhere: the car hears of no key at all, and rolls.</summary>
    public bool CoversRoad { get; set; }

    public bool IsHeld(Key key) => _held.Contains(key);

    /// <summary>In this frame.</summary>
    public bool WasPressed(Key key) => _pressed.Contains(key);

    /// <summary>A new frame begins.</summary>
    internal void LetGo()
    {
        _pressed.Clear();
        _held.RemoveWhere(static key => !Input.IsDown(key));
    }

    internal void Press(Key key)
    {
        _held.Add(key);
        _pressed.Add(key);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _held.Clear();
        _pressed.Clear();
    }
}
