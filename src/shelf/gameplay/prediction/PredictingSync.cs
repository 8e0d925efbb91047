using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Shows a body that moves elsewhere. Each new state is blended in softly from what was on the screen when it came.</summary>
public sealed class PredictingSync : SyncBehaviour
{
    /// <summary>Seconds; an older state is shown as it is.</summary>
    private const double PredictionLimit = 10;

    private const float MaxDePenetrationVelocity = 1;

    private readonly TransformBacklog _backlog = new();
    private BodyMotion _previous;
    private double _previousSendTime;
    private bool _oldFlipFlop;
    private Body? _targetRigidBody;

    /// <summary>What is moved; without one the component's own object.</summary>
    public Transform? Target { get; set; }

    /// <summary>Fills the state on the owner.</summary>
    public NetworkSender? Sender { get; set; }

    /// <summary>Degrees per second.</summary>
    public float CircleThreshold { get; set; } = 15;

    /// <summary>0 for an even blend, up to 1 for one that starts and ends softly.</summary>
    public float ErrorCorrectionSoftness { get; set; } = 0.5f;

    /// <summary>Seconds.</summary>
    public float ErrorCorrectionDuration { get; set; } = 0.375f;

    /// <summary>Metres between old and new guess from which on the body jumps.</summary>
    public float TeleportationDistance { get; set; } = 100;

    /// <summary>What travels, with <see cref="SyncBehaviour.SyncedSendTime"/>.</summary>
    [Transient]
    public BodyMotion Synced { get; set; }

    /// <summary>Travels too: each change of it is a jump.</summary>
    [Transient]
    public bool SyncedTeleportingFlipFlop { get; set; }

    /// <summary>The newest state that counts here.</summary>
    public BodyMotion Working { get; private set; }

    public bool WorkingTeleportingFlipFlop { get; private set; }

    /// <summary>Each motion that is shown, with the time of its state.</summary>
    public Action<BodyMotion, float>? OnPredictTransform { get; set; }

    public bool IsTeleportationTriggered => _oldFlipFlop != WorkingTeleportingFlipFlop;

    /// <summary>0 to 1, soft at both ends.</summary>
    public static float CubicInterpolationFactor(float t)
    {
        float x = MathEx.Clamp01(t);
        return x * x * (3 - (2 * x));
    }

    /// <summary>From the sender.</summary>
    public void ShareMovement(double time, in BodyMotion motion) => (WorkingSendTime, Working) = (time, motion);

    /// <summary>The owner's body was put elsewhere.</summary>
    public void SetTeleportationTrigger() => _oldFlipFlop = WorkingTeleportingFlipFlop = !WorkingTeleportingFlipFlop;

    public override void OnPreSerialization()
    {
        SetKinematic(false);
        base.OnPreSerialization();
        ShowMarkers(isObserver: false);
    }

    public override void OnDeserialization()
    {
        SetKinematic(true);
        Place(DebugTrailReceived, Working);
        ShowMarkers(isObserver: true);
        base.OnDeserialization();
    }

    protected override void OnStarted()
    {
        Target = Target ? Target : Transform;
        _targetRigidBody = Target.GetComponent<Body>();
        if (_targetRigidBody)
        {
            _targetRigidBody.IsKinematic = false;
            _targetRigidBody.Interpolation = BodyInterpolation.Interpolate;
            _targetRigidBody.MaxDepenetrationVelocity = MaxDePenetrationVelocity;
        }

        // Two stay where they are put, whatever the body does.
        DebugTrailReceived.OrNone()?.Transform.SetParent(null);
        DebugTrailRawPrediction.OrNone()?.Transform.SetParent(null);
        if (DebugTrailSmoothPrediction)
        {
            DebugTrailSmoothPrediction.Transform.SetParent(Target, keepWorldPose: false);
            DebugTrailSmoothPrediction.Transform.SetLocalPose(default, Quaternion.Identity);
        }

        ShowMarkers(isObserver: false);
    }

    protected override void OnFrame()
    {
        if (!IsOwner)
        {
            PredictMovement(GetElapsed());
        }
    }

    protected override void RecordSnapshot(double sendTime, double maxAge) => _backlog.Add(sendTime, Working.Position, Working.Rotation, maxAge);

    protected override void CreateNetworkStateFromWorkingState()
    {
        Sender.OrNone()?.UpdateSerializableData();
        base.CreateNetworkStateFromWorkingState();
        (Synced, SyncedTeleportingFlipFlop) = (Working, WorkingTeleportingFlipFlop);
    }

    protected override void CreateWorkingCopyOfNetworkState()
    {
        MakeInterpolatedStateOldState();
        (Working, WorkingTeleportingFlipFlop) = (Synced, SyncedTeleportingFlipFlop);
        base.CreateWorkingCopyOfNetworkState();
    }

    protected override void PredictMovement(double elapsed)
    {
        if (IsTeleportationTriggered)
        {
            _oldFlipFlop = WorkingTeleportingFlipFlop;
            LocallyTeleportToLastKnownPosition();
            return;
        }

        if (TryInterpolateMovement())
        {
            return;
        }

        if (elapsed is > PredictionLimit or < 0)
        {
            LocallyTeleportToLastKnownPosition();
            return;
        }

        BodyMotion next = Working.Predict(CircleThreshold, elapsed);
        BodyMotion old = _previous.Predict(CircleThreshold, NetworkTime.TimeAsDouble - _previousSendTime - PredictionReduction);
        if (Vector3.Distance(old.Position, next.Position) > TeleportationDistance)
        {
            (_previous, _previousSendTime) = (Working, WorkingSendTime);
            Show(next, WorkingSendTime);
            return;
        }

        float factor = BlendFactor();
        Show(BodyMotion.Blend(old, next, factor), _previousSendTime + ((WorkingSendTime - _previousSendTime) * factor));
        Place(DebugTrailRawPrediction, next);
    }

    private static void Place(SceneObject? marker, in BodyMotion motion) => marker.OrNone()?.Transform.SetPose(motion.Position, motion.Rotation);

    /// <summary>What is on the screen now is where the way to the next state begins.</summary>
    private void MakeInterpolatedStateOldState()
    {
        double now = NetworkTime.TimeAsDouble;
        _previous = now - WorkingSendTime > PredictionLimit
            ? Synced.Predict(CircleThreshold, now - SyncedSendTime)
            : BodyMotion.Blend(_previous.Predict(CircleThreshold, now - _previousSendTime), Working.Predict(CircleThreshold, now - WorkingSendTime), BlendFactor());
        _previousSendTime = now;
    }

    private float BlendFactor()
    {
        float progress = ErrorCorrectionDuration > 0 ? MathEx.Clamp01((float)((NetworkTime.TimeAsDouble - ReceiveTime) / ErrorCorrectionDuration)) : 1;
        return ErrorCorrectionSoftness > 0 ? CubicInterpolationFactor(MathF.Pow(progress, MathF.Min(ErrorCorrectionSoftness, 1))) : progress;
    }

    /// <summary>With some delay both neighbours of a moment are known, and nothing needs to be guessed.</summary>
    private bool TryInterpolateMovement()
    {
        double time = NetworkTime.TimeAsDouble - PredictionReduction;
        if (!_backlog.Interpolatable(time))
        {
            return false;
        }

        if (_targetRigidBody && _backlog.Interpolate(time, out Vector3 position, out Quaternion rotation))
        {
            _targetRigidBody.Velocity = _targetRigidBody.AngularVelocity = default;
            _targetRigidBody.MovePosition(position);
            _targetRigidBody.MoveRotation(rotation);
        }

        return true;
    }

    private void LocallyTeleportToLastKnownPosition()
    {
        Show(Working, WorkingSendTime);
        (_previous, _previousSendTime) = (Working, WorkingSendTime);
    }

    private void Show(in BodyMotion motion, double sendTime)
    {
        Target.OrNone()?.SetPose(motion.Position, motion.Rotation);
        OnPredictTransform?.Invoke(motion, (float)sendTime);
    }

    /// <summary>The owner guesses nothing: only his body itself is marked.</summary>
    private void ShowMarkers(bool isObserver)
    {
        DebugTrailReceived.OrNone()?.SetActive(isObserver && ShowDebugTrails);
        DebugTrailRawPrediction.OrNone()?.SetActive(isObserver && ShowDebugTrails);
        DebugTrailSmoothPrediction.OrNone()?.SetActive(ShowDebugTrails);
    }

    private void SetKinematic(bool isKinematic)
    {
        if (_targetRigidBody)
        {
            _targetRigidBody.IsKinematic = isKinematic;
        }
    }
}
