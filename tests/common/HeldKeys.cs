using Tovan.Engine;

namespace Tovan.Tests;

/// <summary>Keys that a scripted driver holds down.</summary>
public sealed class HeldKeys
{
    private readonly HashSet<Key> _held = [];

    public void Hold(Key key, bool isWanted = true)
    {
        if (isWanted && _held.Add(key))
        {
            Change(key, isHeld: true);
        }
        else if (!isWanted && _held.Remove(key))
        {
            Change(key, isHeld: false);
        }
    }

    public void LetGo()
    {
        foreach (Key key in _held)
        {
            Change(key, isHeld: false);
        }

        _held.Clear();
    }

    /// <summary>What a gamepad has in place of some keys is pushed all the way.</summary>
    public static void Change(Key key, bool isHeld)
    {
        (PadAxis axis, int side) = key switch
        {
            Key.PadStickLeft => (PadAxis.LeftX, -1),
            Key.PadStickRight => (PadAxis.LeftX, 1),
            Key.PadLeftTrigger => (PadAxis.LeftTrigger, 1),
            Key.PadRightTrigger => (PadAxis.RightTrigger, 1),
            _ => (default, 0),
        };
        if (side != 0)
        {
            Input.Feed.Push(axis, isHeld ? side : 0);
        }
        else if (isHeld)
        {
            Input.Feed.Press(key);
        }
        else
        {
            Input.Feed.Release(key);
        }
    }
}
