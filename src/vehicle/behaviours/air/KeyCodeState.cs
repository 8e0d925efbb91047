namespace Tovan.Vantorra.Car;

/// <summary>A key between frames, which press it, and physics steps, which act on it.</summary>
public enum KeyCodeState
{
    Idle = 0,
    Down = 1,
    Getting = 2,
    Up = 3,
}
