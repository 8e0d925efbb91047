using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The two grip curves of a tyre. As a change, a 0 keeps what the tyre has.</summary>
[ContentRecord]
public struct WheelFriction
{
    public FrictionCurve Forward;
    public FrictionCurve Sideways;
}
