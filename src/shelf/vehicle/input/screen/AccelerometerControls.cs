using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Steers by tilting the device.</summary>
public sealed class AccelerometerControls : BaseControls
{
    /// <summary>Degrees about level that count for nothing.</summary>
    public float DeadZone = 5;

    /// <summary>Degrees beyond them that are full lock.</summary>
    public float MaxAngle = 45;

    /// <summary>Per second.</summary>
    public float AccelerometerLerpSpeed = 500;

    private float _steering;

    protected override void OnFrame()
    {
        if (UserInput is not { } input)
        {
            return;
        }

        float tilt = Input.Acceleration.X * 90;
        float beyond = MathF.Abs(tilt) > DeadZone ? tilt - MathF.CopySign(DeadZone, tilt) : 0;
        float angle = (beyond / MaxAngle).Clamp(-1, 1) * 90;
        if (!input.HandBrake)
        {
            angle += SteerWheelUI.SlideOf(input) * 90;
        }

        _steering = MathEx.Lerp(_steering, angle.Clamp(-90, 90) / 90, Clock.DeltaTime * AccelerometerLerpSpeed);
        input.SetSteer(_steering);
    }
}
