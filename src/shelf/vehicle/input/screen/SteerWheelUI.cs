using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A steering wheel that a finger turns. Let go it turns back, in a slide to where the car goes.</summary>
public sealed class SteerWheelUI : Component, IPointerDown, IPointerUp
{
    /// <summary>Degrees at full lock.</summary>
    public float MaxSteerWheelAngle = 180;

    /// <summary>Degrees per second.</summary>
    public float SteerWheelToDefaultSpeed = 360;

    private CarControllerInput? _input;
    private int _finger;
    private Vector2 _lastFinger;

    public bool WheelIsPressed { get; private set; }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float CurrentSteerAngle { get; private set; }

    /// <summary>-1 to 1, negative to the left.</summary>
    public float HorizontalControl { get; private set; }

    /// <summary>How far a car slides that rolls forward: -1 to 1 of a quarter turn.</summary>
    public static float SlideOf(CarControllerInput? input) =>
        input?.Car is { } car && car.IsAlive() && car is { VehicleDirection: >= 0, CurrentSpeed: > 1 } ? car.VelocityAngle / 90 : 0;

    public void Init(CarControllerInput input) => _input = input;

    public void OnPointerDown(PointerEvent pointer)
    {
        WheelIsPressed = true;
        _finger = pointer.PointerId;
        _lastFinger = FromMiddle(pointer.Position);
    }

    public void OnPointerUp(PointerEvent pointer) => WheelIsPressed = false;

    protected override void OnFrame()
    {
        float slide = SlideOf(_input);
        if (WheelIsPressed)
        {
            Vector2 finger = FromMiddle(FindFinger());
            CurrentSteerAngle = (CurrentSteerAngle + Vectors.SignedAngle(_lastFinger, finger)).Clamp(-MaxSteerWheelAngle, MaxSteerWheelAngle);
            _lastFinger = finger;
        }
        else
        {
            CurrentSteerAngle = MathEx.MoveTowards(CurrentSteerAngle, slide * MaxSteerWheelAngle, SteerWheelToDefaultSpeed * Clock.DeltaTime);
        }

        Transform.LocalEulerAngles = new Vector3(0, 0, CurrentSteerAngle);
        HorizontalControl = (slide - (CurrentSteerAngle / MaxSteerWheelAngle)).Clamp(-1, 1);
    }

    protected override void OnDisabled() => WheelIsPressed = false;

    private Vector2 FromMiddle(Vector2 pixel) => SceneObject.UseRectTransform().TryScreenToLocal(pixel, out Vector2 local) ? Vector2.Transform(local, Matrix3x2.CreateRotation(Transform.LocalEulerAngles.Z * MathEx.DegreesToRadians)) : _lastFinger;

    /// <summary>The one that took the wheel: others lie on the pedals.</summary>
    private Vector2 FindFinger()
    {
        foreach (Touch touch in Input.Touches)
        {
            if (touch.Id == _finger)
            {
                return touch.Position;
            }
        }

        return Input.PointerPosition;
    }
}
