using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Takes speed from a car that lands deep in its springs: the fewer wheels take the blow and the more crooked it comes, the more.</summary>
[CallbackOrder(Step = StepOrder.SuspensionParts)]
public sealed class SuspensionSlow : CarChildComponent
{
    /// <summary>Steps after a leap in which the springs must be pressed down for the landing to count.</summary>
    private const int LongestWait = 10;

    public Config _config = new();

    private CarController _car = null!;
    private LeapStabilizer? _leap;
    private EvaluateSystem? _evaluate;
    private Wheel[] _wheels = [];
    private bool _isOn;
    private bool _hasGround;
    private bool _isCompressed;
    private Vector3 _normal = Vector3.UnitY;
    private float _skew;
    private float _keptShare = 1;
    private float _least;
    private int _waited;

    /// <summary>With the share of speed that a landing left.</summary>
    public event Action<float>? OnSuspensionSlowGrounded;

    /// <summary>Ends the landing without a grade.</summary>
    public void ClearState()
    {
        _isOn = _hasGround = _isCompressed = false;
        _keptShare = 1;
        _waited = 0;
    }

    protected override void OnCreated()
    {
        _car = SceneObject.GetComponentInParent<CarController>(includeInactive: true)!;
        _leap = _car.GetComponent<LeapStabilizer>();
        _evaluate = _car.GetComponent<EvaluateSystem>();
        _wheels = SceneObject.GetComponentsInChildren<Wheel>();
    }

    protected override void OnDisabled() => ClearState();

    protected override void OnPhysicsStep()
    {
        if (_leap is not { } leap || _wheels.Length < 3)
        {
            return;
        }

        if (_car.RB.IsKinematic)
        {
            // Somebody holds it and puts it down: that is no landing.
            GiveUp();
            return;
        }

        if (leap.IsLeaping && !_isCompressed)
        {
            ClearState();
            _isOn = true;
            return;
        }

        if (!_isOn || !FindGround())
        {
            GiveUp();
            return;
        }

        float exponent = CountCompressed();
        if (exponent > 0)
        {
            _least = _isCompressed ? MathF.Min(_least, exponent) : exponent;
            _isCompressed = true;
            Slow();
        }
        else if (_isCompressed)
        {
            Finish();
        }
        else if (++_waited >= LongestWait)
        {
            GiveUp();
        }
    }

    private bool FindGround()
    {
        if (!_hasGround)
        {
            _normal = GroundMotion.NormalUnder(_wheels[0].Transform.Position, _wheels[1].Transform.Position, _wheels[2].Transform.Position, out _hasGround);
            _skew = MathF.Sin(MathF.Min(Vectors.Angle(_car.Transform.Up, _normal), 90) * MathEx.DegreesToRadians);
        }

        return _hasGround;
    }

    /// <summary>0 for none; the largest for one wheel alone, 1 for all of them.</summary>
    private float CountCompressed()
    {
        int compressed = 0;
        foreach (Wheel wheel in _wheels)
        {
            compressed += wheel.SuspensionPos >= _config.compressedSlowRatio ? 1 : 0;
        }

        float harshness = MathEx.Lerp(_config.velocityAttenuation.X, _config.velocityAttenuation.Y, _skew);
        return compressed == 0 ? 0 : MathF.Pow(harshness, _wheels.Length - compressed);
    }

    private void Slow()
    {
        float share = MathF.Pow(_config.compressedSlowResidueCoefficient, Clock.FixedStep * _least);
        float kept = _keptShare * share;
        if (kept < _config.slowResidueMax)
        {
            _keptShare = _config.slowResidueMax;
            return;
        }

        _keptShare = kept;
        _car.RB.Velocity = GroundMotion.Slow(_car.RB.Velocity, _normal, share);
    }

    private void Finish()
    {
        float kept = _keptShare;
        ClearState();
        if (_evaluate is not { IsSuspensionSlowEvaluate: true } evaluate)
        {
            return;
        }

        if (CarUtil.IsOwn(_car))
        {
            evaluate.SuspensionSlowEvaluate(kept);
            AssessmentEvent.Landing(kept);
        }

        OnSuspensionSlowGrounded?.Invoke(kept);
    }

    private void GiveUp()
    {
        ClearState();
        if (_evaluate is { } evaluate && CarUtil.IsOwn(_car))
        {
            evaluate.IsSuspensionSlowEvaluate = false;
        }
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>Share of the travel beyond which a wheel counts as pressed down.</summary>
        public float compressedSlowRatio = 0.9f;

        /// <summary>Share of the speed that a second on all wheels leaves.</summary>
        public float compressedSlowResidueCoefficient = 0.8f;

        /// <summary>How much harsher each missing wheel makes it: for a car level with the ground, and for one at right angles to it.</summary>
        public Vector2 velocityAttenuation = new(1.3f, 4);

        /// <summary>The least share of speed that one landing leaves.</summary>
        public float slowResidueMax = 0.45f;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
