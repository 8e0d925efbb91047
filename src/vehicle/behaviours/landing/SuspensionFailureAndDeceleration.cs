using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>After a real flight a hard landing costs speed over the next second, and every landing is graded by how straight it was.</summary>
[CallbackOrder(Step = StepOrder.SuspensionParts)]
public sealed class SuspensionFailureAndDeceleration : CarComponent
{
    /// <summary>A car comes up from the ground within a step or two: the worst of the last steps counts.</summary>
    private const int HistoryCount = 5;

    /// <summary>A tilt of almost a right angle counts as ten times the speed, no more.</summary>
    private const float LeastCosine = 0.1f;

    private readonly Vector3[] _ups = new Vector3[HistoryCount];
    private readonly Vector3[] _velocities = new Vector3[HistoryCount];
    private CarController _car = null!;
    private LeapStabilizer? _leap;
    private EvaluateSystem? _evaluate;
    private int _at;
    private bool _isFlying;
    private float _keptShare = 1;
    private float _secondsLeft;

    /// <summary>Ends a slow-down.</summary>
    public void ClearData()
    {
        _isFlying = false;
        _keptShare = 1;
        _secondsLeft = 0;
    }

    /// <summary>The first solid ground under a point, or under higher ones when the point lies below it.</summary>
    public static bool FindGroundPoint(Vector3 point, out RayHit hit)
    {
        // Above a void every ray misses: eight must do.
        for (float lift = 0; lift <= 64; lift = lift == 0 ? 1 : lift * 2)
        {
            if (PhysicsWorld.Raycast(point + new Vector3(0, lift, 0), -Vector3.UnitY, out hit, layerMask: GroundMotion.SolidMask))
            {
                return true;
            }
        }

        hit = default;
        return false;
    }

    protected override void OnCreated()
    {
        _car = GetComponent<CarController>()!;
        _leap = GetComponent<LeapStabilizer>();
        _evaluate = GetComponent<EvaluateSystem>();
    }

    protected override void OnDisabled() => ClearData();

    protected override void OnPhysicsStep()
    {
        if (_leap is not { } leap)
        {
            return;
        }

        if (_car.RB.IsKinematic)
        {
            // Somebody holds it and puts it down: that is no landing.
            ClearData();
            return;
        }

        _at = (_at + 1) % HistoryCount;
        _ups[_at] = Transform.Up;
        _velocities[_at] = _car.RB.Velocity;
        if (leap.IsLeaping)
        {
            if (!_isFlying && GroundMotion.IsHigh(Transform.Position, GroundMotion.SolidMask))
            {
                ClearData();
                _isFlying = true;
            }
        }
        else if (_isFlying)
        {
            _isFlying = false;
            Land();
        }

        if (_secondsLeft > 0)
        {
            Slow();
        }
    }

    private Vector3 GroundNormal() => FindGroundPoint(Transform.Position + Transform.Up, out RayHit hit) ? hit.Normal : Vector3.UnitY;

    private void Land()
    {
        Vector3 normal = GroundNormal();
        float tilt = 0;
        Vector3 fastest = default;
        for (int i = 0; i < HistoryCount; i++)
        {
            tilt = MathF.Max(tilt, Vectors.Angle(_ups[i], normal));
            fastest = _velocities[i].LengthSquared() > fastest.LengthSquared() ? _velocities[i] : fastest;
        }

        Config config = _car.CarComponents.SuspensionFailureAndDeceleration;
        float speed = MathF.Abs(Vector3.Dot(normal, fastest)) / MathF.Max(MathF.Cos(tilt * MathEx.DegreesToRadians), LeastCosine);
        if (speed >= config.velLanding.X)
        {
            _keptShare = speed > config.velLanding.Y
                ? config.suspensionCollapse
                : MathEx.Lerp(config.suspensionDec.X, config.suspensionDec.Y, MathEx.InverseLerp(config.velLanding.X, config.velLanding.Y, speed));
            _secondsLeft = config.suspensionDecTime;
        }

        if (_evaluate is { } evaluate && CarUtil.IsOwn(_car))
        {
            evaluate.SpringCollapseEvaluate(tilt);
        }
    }

    private void Slow()
    {
        float seconds = MathF.Min(Clock.FixedStep, _secondsLeft);
        float share = MathF.Pow(_keptShare, seconds / _car.CarComponents.SuspensionFailureAndDeceleration.suspensionDecTime);
        _car.RB.Velocity = GroundMotion.Slow(_car.RB.Velocity, GroundNormal(), share);
        _secondsLeft -= seconds;
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>m/s into the ground: from the first on a landing slows, beyond the second the springs fail.</summary>
        public Vector2 velLanding = new(10, 30);

        /// <summary>Shares of the speed that are left at those two.</summary>
        public Vector2 suspensionDec = new(0.9f, 0.7f);

        /// <summary>The share that failed springs leave.</summary>
        public float suspensionCollapse = 0.6f;

        /// <summary>Seconds over which the speed goes.</summary>
        public float suspensionDecTime = 1;

        public float suspensionDecAngleMax = 90;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
