using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A trigger under the car: when it strikes the ground after a leap, the springs have given way and the car loses its speed.</summary>
public sealed class SpringCollapse : CarChildComponent
{
    public Config _config = new();

    private CarController _car = null!;
    private LeapStabilizer? _leap;
    private EvaluateSystem? _evaluate;
    private SuspensionSlow? _slow;
    private IKnockGround? _camera;
    private bool _isOpen;
    private float _timer;

    /// <summary>On the player's own car.</summary>
    public event Action? OnSpringCollapsed;

    /// <summary>The camera that is to feel it.</summary>
    public void SetCameraSkewRotate(IKnockGround? camera) => _camera = camera;

    public void ClearState() => (_isOpen, _timer) = (false, 0);

    protected override void OnCreated()
    {
        _car = SceneObject.GetComponentInParent<CarController>(includeInactive: true)!;
        _leap = _car.GetComponent<LeapStabilizer>();
        _evaluate = _car.GetComponent<EvaluateSystem>();
        _slow = _car.SceneObject.GetComponentInChildren<SuspensionSlow>(includeInactive: true);
        _car.OnCarParameterAppliedCompleted += Place;
        Place();
    }

    protected override void OnDestroyed() => _car.OnCarParameterAppliedCompleted -= Place;

    protected override void OnFrame()
    {
        if (_leap is { IsLeaping: true })
        {
            _isOpen = true;
            _timer = 0;
            return;
        }

        _timer += _isOpen ? Clock.DeltaTime : 0;
        if (_timer > _config.checkTime)
        {
            ClearState();
        }
    }

    protected override void OnTriggerEntered(Collider other)
    {
        if (!_config.isOn || !_isOpen || _car.RB.IsKinematic || other.SceneObject.Layer != Layers.Ground)
        {
            return;
        }

        Vector3 normal = GroundMotion.NormalUnder(
            Transform.TransformPoint(new Vector3(-0.5f, 0, 0.5f)), Transform.TransformPoint(new Vector3(0.5f, 0, 0.5f)),
            Transform.TransformPoint(new Vector3(-0.5f, 0, -0.5f)), out _);
        if (CarUtil.IsOwn(_car) && _evaluate is { } evaluate)
        {
            // No landing on the body is a good one.
            evaluate.SpringCollapseEvaluate(float.PositiveInfinity);
            OnSpringCollapsed?.Invoke();
        }

        _car.RB.Velocity = GroundMotion.Slow(_car.RB.Velocity, normal, _config.slowResidueCoefficient);
        ClearState();
        _slow?.ClearState();
        if (_camera is { IsCanCameraSevere: true } camera)
        {
            camera.IsKnockGround(out _, out bool isRight, out bool isFront);
            camera.ChangeKnockGroundGrade(KnockGroundGrade.Severe, 90, isRight, isFront);
        }
    }

    private void Place()
    {
        Transform.LocalPosition = _config.localPosition;
        Transform.LocalRotation = Rotations.FromEuler(_config.localRotation);
        Transform.LocalScale = _config.localScale;
    }

    [ContentRecord]
    public sealed class Config
    {
        public bool isOn = true;

        /// <summary>Share of the speed along the ground that is left.</summary>
        public float slowResidueCoefficient = 0.4f;

        /// <summary>Seconds after a leap in which a strike still counts.</summary>
        public float checkTime = 0.5f;

        public Vector3 localPosition;

        /// <summary>Degrees.</summary>
        public Vector3 localRotation;

        /// <summary>The size of the trigger's box.</summary>
        public Vector3 localScale;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
