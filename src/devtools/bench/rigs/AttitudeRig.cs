using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Holds a car still high above the ground, lets it go and measures how long the driver's keys need to turn it.</summary>
public abstract class AttitudeRig<TControl, TOther> : CarScore_Base where TControl : AirAttitude where TOther : AirAttitude
{
    private const float HoldSeconds = 1;

    /// <summary>Metres.</summary>
    public Vector3 position = new(0, 1000, 0);

    /// <summary>Degrees.</summary>
    public Vector3 eulerAngles;

    private TControl _carRotate = null!;
    private float _timer;
    private bool _isTurning;
    private bool _hadGravity;

    protected abstract bool IsTurned(Vector3 degrees);

    /// <summary>Of the angles, the one that tells how far the car has turned.</summary>
    protected abstract float AngleOf(Vector3 degrees);

    protected abstract void Press(TControl control);

    protected override void Begin()
    {
        if (_carRigidbody.GetComponent<TControl>() is not { } control)
        {
            Log.Error($"{GetType().Name}: the car has no {typeof(TControl).Name}.", SceneObject);
            Leave();
            return;
        }

        _carRigidbody.GetComponent<TOther>()?.SetEnable(false);
        _carRotate = control;
        _carRotate.SetEnable(false);
        CarStaticData.Instance.dir_WS = CarStaticData.Dir.Forward;

        // Nothing may pull at the car while it is held.
        (_hadGravity, _carRigidbody.UseGravity) = (_carRigidbody.UseGravity, false);
        Tell($"PPP    开始测试！");
    }

    protected override void Input()
    {
    }

    protected override void Test()
    {
        _timer += Clock.FixedStep;
        if (!_isTurning)
        {
            Hold();
            return;
        }

        Press(_carRotate);
        Vector3 degrees = ArtTool.QuaternionToEuler(_carRigidbody.Rotation);
        degrees = new(degrees.X.Repeat(0, 360), degrees.Y.Repeat(0, 360), degrees.Z.Repeat(0, 360));
        if (IsTurned(degrees))
        {
            Tell($"PPP    测试结束，旋转时间为  {_timer} , 角度为  {AngleOf(degrees)}");
            Leave();
        }
    }

    private void Hold()
    {
        _carRigidbody.SetPose(position, ArtTool.EulerToQuaternion(eulerAngles));
        _carRigidbody.Velocity = _carRigidbody.AngularVelocity = default;
        if (_timer >= HoldSeconds)
        {
            _timer = 0;
            _isTurning = true;
            _carRigidbody.UseGravity = _hadGravity;
            _carRotate.SetEnable(true);
        }
    }
}
