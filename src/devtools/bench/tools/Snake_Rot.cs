using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Nodes go where the head went, and turn as it turned there.</summary>
public sealed class Snake_Rot : SnakePath
{
    protected override void Place(Transform node, Vector3 position, Quaternion rotation) => node.SetPose(position, rotation);
}
