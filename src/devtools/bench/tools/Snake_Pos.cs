using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Nodes go where the head went.</summary>
public sealed class Snake_Pos : SnakePath
{
    protected override void Place(Transform node, Vector3 position, Quaternion rotation) => node.Position = position;
}
