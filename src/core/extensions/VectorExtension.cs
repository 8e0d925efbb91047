using System.Numerics;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Vectors with one coordinate replaced, and between two and three of them.</summary>
public static class VectorExtension
{
    public static Vector2 ToVector2(this Vector3 self) => new(self.X, self.Y);

    public static Vector3 ToVector3(this Vector2 self, float z = 0) => new(self, z);

    public static Vector3 X(this Vector3 self, float x) => self with { X = x };

    public static Vector3 Y(this Vector3 self, float y) => self with { Y = y };

    public static Vector3 Z(this Vector3 self, float z) => self with { Z = z };

    public static Vector2 X(this Vector2 self, float x) => self with { X = x };

    public static Vector2 Y(this Vector2 self, float y) => self with { Y = y };

    /// <summary>Metres between two objects in the world.</summary>
    public static float Distance(this SceneObject self, SceneObject other) => Vector3.Distance(self.Transform.Position, other.Transform.Position);
}
