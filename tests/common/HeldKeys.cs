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
            Input.Feed.Press(key);
        }
        else if (!isWanted && _held.Remove(key))
        {
            Input.Feed.Release(key);
        }
    }

    public void LetGo()
    {
        foreach (Key key in _held)
        {
            Input.Feed.Release(key);
        }

        _held.Clear();
    }
}
