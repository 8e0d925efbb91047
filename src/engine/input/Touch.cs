using System.Numerics;

namespace Tovan.Engine;

/// <summary>A finger on the screen; the left mouse button is finger 0.</summary>
/// <param name="Position">Pixels, origin lower left.</param>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, Vector2 StartPosition, TouchPhase Phase);
