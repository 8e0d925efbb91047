using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Drives with the keys like a beginner: straight at what he wants, and back a bit when he is stuck.</summary>
internal sealed class Hands
{
    private const float StuckSeconds = 2.5f;
    private const float BackSeconds = 1.6f;

    private readonly HeldKeys _keys = new();
    private float _slowSeconds;
    private float _backSeconds;
    private float _backSide;
    private bool _isLeaving;

    /// <summary>Each frame.</summary>
    /// <param name="most">km/h that he wants to go.</param>
    public void Drive(CarController car, Vector3 aim, float most = float.MaxValue)
    {
        float dt = (float)WholeGame.FrameSeconds;
        Vector3 way = Vectors.Flat(car.Transform.InverseTransformPoint(aim));
        float angle = MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees;
        float speed = car.SpeedInHour;
        _slowSeconds = speed < 6 ? _slowSeconds + dt : 0;
        if (_slowSeconds > StuckSeconds)
        {
            (_slowSeconds, _backSeconds, _backSide) = (0, BackSeconds, angle > 0 ? 1 : -1);
        }

        _backSeconds -= dt;
        bool isBack = _backSeconds > 0;

        // Too fast for the bend he would circle round it for ever.
        float bend = MathF.Abs(angle) < 25 ? float.MaxValue : Math.Clamp(way.Length() * 0.9f, 22, 70);
        _keys.Hold(Key.W, !isBack && speed < MathF.Min(most, bend));
        _keys.Hold(Key.S, isBack || speed > bend + 12);

        // What lies inside his turning circle he gets at from farther off.
        _isLeaving = way.Length() < 14 ? _isLeaving || MathF.Abs(angle) > 60 : _isLeaving && way.Length() < 26;
        _keys.Hold(Key.A, isBack ? _backSide > 0 : !_isLeaving && angle < -5);
        _keys.Hold(Key.D, isBack ? _backSide < 0 : !_isLeaving && angle > 5);
    }

    /// <summary>Each frame, with a light touch: he wants to stay on a line.</summary>
    public void Follow(CarController car, Course course)
    {
        Vector3 way = Vectors.Flat(car.Transform.InverseTransformPoint(course.AimFrom(car.Transform.Position)));
        float angle = MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees;
        _keys.Hold(Key.W, car.SpeedInHour < course.Kmh);
        _keys.Hold(Key.S, car.SpeedInHour > course.Kmh + 5);
        _keys.Hold(Key.A, angle < -0.5f);
        _keys.Hold(Key.D, angle > 0.5f);
    }

    public void LetGo() => _keys.LetGo();
}
