using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>An object that is the same ground all over.</summary>
public sealed class ObjectGroundEntity : IGroundEntity
{
    public GroundType GroundType;

    public override GroundConfig GetGroundConfig(Vector3 position) => GroundDetection.GetGroundConfig(GroundType);
}
