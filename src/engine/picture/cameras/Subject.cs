using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>What a camera is there to show.</summary>
/// <param name="At">Its middle.</param>
/// <param name="Radius">Metres from there in which nothing opens: it would be a part of it.</param>
public readonly record struct Subject(Vector3 At, float Radius);
