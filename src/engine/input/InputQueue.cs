using System.Numerics;

namespace Tovan.Engine;

/// <summary>What the player did since the last frame, in its order. On a slow machine that is more than one frame can show, and the rest waits for the next one: so each press counts, meets what was there when it was made, and happens where the mouse was then.</summary>
public sealed class InputQueue
{
    /// <summary>Pixels: a second click there means the first one.</summary>
    private const float SamePlace = 10;

    private readonly List<InputEvent> _events = [];

    public bool IsEmpty => _events.Count == 0;

    public void Add(in InputEvent happened) => _events.Add(happened);

    /// <summary>Whoever presses again because the picture stands still wants one thing, not ten in a row when it goes on.</summary>
    public void ForgetRepeated()
    {
        for (int i = 0; i < _events.Count; i++)
        {
            InputEvent first = _events[i];
            if (first.IsDown && (first.IsOfButton || Input.IsForScreens(first.Key)))
            {
                for (int other = _events.Count - 1; other > i; other--)
                {
                    if (_events[other].IsDown && _events[other].Key == first.Key && Vector2.Distance(_events[other].Position, first.Position) < SamePlace)
                    {
                        _events.RemoveAt(other);
                    }
                }
            }
        }
    }

    /// <summary>Gives the frame as much as it can tell apart.</summary>
    /// <returns>Whether the mouse has its place for this frame.</returns>
    public bool HandOver()
    {
        KeySet pressed = default;
        bool isPlaced = false;
        bool isFull = false;
        int done = 0;
        for (; done < _events.Count; done++)
        {
            // A character belongs to the key before it.
            InputEvent next = _events[done];
            if (isFull && next.Character == '\0')
            {
                break;
            }

            if (next.IsOfButton)
            {
                // Where it goes may depend on a key before it, and a key after it on what it does.
                if (pressed.HasAny)
                {
                    break;
                }

                Input.TakeButton(next.Key, next.Position, next.IsDown);
                isPlaced = isFull = true;
            }
            else if (next.Character != '\0')
            {
                Input.TakeCharacter(next.Character);
            }
            else if (next.Notches != 0)
            {
                Input.TakePointer(next.Position);
                Input.TakeWheel(next.Notches);
                isPlaced = true;
            }
            else
            {
                if (next.IsDown)
                {
                    // A text field takes them one by one.
                    if (pressed.Has(next.Key) && !Input.IsTyping)
                    {
                        break;
                    }

                    pressed.Add(next.Key);
                    isFull = Input.IsTyping ? next.Key is Key.Enter or Key.KeypadEnter or Key.Escape : Input.IsForScreens(next.Key);
                }

                Input.TakeKey(next.Key, next.IsDown, next.IsForDesktop);
            }
        }

        _events.RemoveRange(0, done);
        return isPlaced;
    }
}
