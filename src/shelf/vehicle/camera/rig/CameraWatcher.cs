using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The camera of a player who watches somebody else: it holds on to that car, and follows where it goes.</summary>
public sealed class CameraWatcher : CameraController
{
    protected override Vector3 TargetPoint => Car is { } car ? PointOf(car) : Transform.Position;

    protected override void DoRotate(bool needRotate, bool isFirstPerson)
    {
        CameraPreset preset = ActivePreset!;
        ICar car = Car!;
        if (!needRotate)
        {
            TargetHorizontalRotation = 0;
        }
        else if (car.VehicleDirection < 0)
        {
            TargetHorizontalRotation = preset.EnableBackwardRotation ? 180 : TargetHorizontalRotation;
        }
        else if (car.CurrentSpeed > 1)
        {
            TargetHorizontalRotation = car.VelocityAngle.Clamp(-90, 90) * preset.AdditionalRotationMultiplier;
        }

        ForgetHand();
    }
}
