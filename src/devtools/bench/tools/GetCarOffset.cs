using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>How much other wheels lift and tip a car's body.</summary>
public sealed class GetCarOffset : Component
{
    /// <summary>Metres: wheels of these sizes change nothing.</summary>
    public float defaultFR;

    public float defaultBR;

    /// <summary>Radians.</summary>
    public float defaultOffsetAngle;

    private WheelCollider _wcF = null!;
    private WheelCollider _wcB = null!;

    /// <summary>An object that moves with the car, seen from a head that the same wheels have moved. Heights in metres, angles in degrees.</summary>
    public static (Vector3 Position, Quaternion Rotation) GetVariableOffsetInfo(
        (float Height, float Angle) headDefault, (float Height, float Angle) headOffset, (float Height, float Angle) objDefault, (float Height, float Angle) objOffset, (Vector3 Position, Quaternion Rotation) obj)
    {
        float height = objDefault.Height + objOffset.Height - headDefault.Height - headOffset.Height;
        float angle = objDefault.Angle + objOffset.Angle - headDefault.Angle - headOffset.Angle;
        Quaternion rotation = ArtTool.AngleAxis(angle, Vector3.Transform(Vector3.UnitX, obj.Rotation)) * obj.Rotation;
        return (obj.Position + Vector3.Transform(new Vector3(0, height, 0), rotation), rotation);
    }

    /// <returns>Metres up, and radians.</returns>
    public (float Height, float Angle) GetVariableOffset()
    {
        float front = HeightOf(_wcF, defaultFR);
        float back = HeightOf(_wcB, defaultBR);
        float toFront = _wcF.Transform.LocalPosition.Z.Abs();
        float wheelbase = toFront + _wcB.Transform.LocalPosition.Z.Abs();
        return (front + (toFront * (back - front) / wheelbase), MathF.Atan2(back - front, wheelbase) - defaultOffsetAngle);
    }

    protected override void OnCreated()
    {
        CarController car = GetComponent<CarController>()!;
        (_wcF, _wcB) = (car.Wheels[0].TyreCollider, car.Wheels[2].TyreCollider);
    }

    /// <summary>A wheel whose hub leans goes up or down with it.</summary>
    private static float HeightOf(WheelCollider wheel, float defaultRadius)
    {
        (float x, float y) = (wheel.Centre.X, wheel.Centre.Y);
        float arm = new Vector2(x, y).Length();
        float angle = MathF.Atan2(y.Abs(), x.Abs()).ToDeg() * (-x).SgnNo0();
        int side = y.SgnNo0();
        float lean = ArtTool.QuaternionToEuler(wheel.Transform.LocalRotation).Z;
        return (arm * ((angle - (side * lean)).SinD() - angle.SinD()) * -side) + wheel.Radius - defaultRadius;
    }
}
