using System.Numerics;

namespace Tovan.Engine;

/// <summary>Plays the part of keyboard, mouse and fingers: what is fed here arrives in the next frame, on the same road as the real thing.</summary>
public sealed class InputFeed
{
    private readonly List<InputEvent> _keys = [];
    private readonly List<(int Id, Vector2 Position, bool IsDown)> _fingers = [];
    private readonly Dictionary<PadAxis, float> _sticks = [];
    private readonly Dictionary<Key, string> _letters = [];
    private Vector2? _pointer;
    private float _wheel;

    public void Press(Key key) => _keys.Add(new InputEvent { Key = key, IsDown = true });

    public void Release(Key key) => _keys.Add(new InputEvent { Key = key });

    public void Type(string text) => _keys.AddRange(text.Select(static character => new InputEvent { Character = character }));

    public void Roll(float notches) => _wheel += notches;

    /// <summary>Moves the mouse; pixels, origin lower left.</summary>
    public void MovePointer(Vector2 position) => _pointer = position;

    /// <summary>Puts down a finger, or moves it; 0 is the mouse with its left button.</summary>
    public void PressFinger(Vector2 position, int id = 0) => _fingers.Add((id, position, true));

    public void ReleaseFinger(Vector2 position, int id = 0) => _fingers.Add((id, position, false));

    /// <summary>Holds a stick or trigger there, until it is moved again.</summary>
    public void Push(PadAxis axis, float value) => _sticks[axis] = value;

    /// <summary>Another letter stands on that key, as on keyboards of other countries.</summary>
    public void Print(Key key, string letter) => _letters[key] = letter;

    internal string? Letter(Key key) => _letters.GetValueOrDefault(key);

    internal float? Stick(PadAxis axis) => _sticks.TryGetValue(axis, out float value) ? value : null;

    internal void HandOver()
    {
        foreach (InputEvent fed in _keys)
        {
            if (fed.Character != '\0')
            {
                Input.TakeCharacter(fed.Character);
            }
            else
            {
                Input.TakeKey(fed.Key, fed.IsDown);
            }
        }

        if (_pointer is { } pointer)
        {
            Input.TakePointer(pointer);
        }

        foreach ((int id, Vector2 position, bool isDown) in _fingers)
        {
            Input.TakeFinger(id, position, isDown);
        }

        Input.TakeWheel(_wheel);
        Forget();
    }

    internal void Clear()
    {
        Forget();
        _sticks.Clear();
        _letters.Clear();
    }

    private void Forget()
    {
        _keys.Clear();
        _fingers.Clear();
        _pointer = null;
        _wheel = 0;
    }
}
