using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>Once a frame, after everything has moved: follows the car.</content>
public partial class CameraController
{
    /// <summary>Slower than this a car's way says nothing about where to look, m/s.</summary>
    private const float CreepingSpeed = 1;

    /// <summary>Metres in one frame beyond the car's own speed: it has gone through a gate or was put back.</summary>
    private const float Leap = 10;

    /// <summary>Per second: on a wall the view must keep up with the car, or it stands behind the wall.</summary>
    private const float WallLerp = 12;

    /// <summary>Degrees a second. No driver turns his car faster; one that was hit spins, and the view comes round after it calmly.</summary>
    private const float FastestTurn = 180;

    /// <summary>Degrees a second. Where a car begins to slide backward, the look into its slide would leap to the other side.</summary>
    private const float FastestLook = 120;

    /// <summary>Metres from the wheels to the middle of a car.</summary>
    private const float MiddleHeight = 0.7f;

    /// <summary>Metres from the ground. Under a lower roof the eye stays as low as it is by itself, under a higher one it may rise all the way.</summary>
    private const float LowRoof = 4.5f;
    private const float HighRoof = 8.5f;

    /// <summary>Seconds that the player's own look is kept after he let go.</summary>
    public float DelayAfterMouseMove = 5;

    /// <summary>Aims at the middle of the car instead of its origin.</summary>
    public bool FocusCarBoundsCenter;

    private Vector3 _target;
    private Vector3 _carPoint;

    /// <summary>What the root turns to: the car's nose, or where that was, while it spins.</summary>
    private Quaternion _heading = Quaternion.Identity;

    /// <summary>Degrees by which the nose is ahead of that. The view turns on the same way round, even where the other one would be shorter.</summary>
    private float _spun;
    private bool _hasLeapt;

    /// <summary>0 on ground up to 30 degrees steep, 1 on a wall or a ceiling.</summary>
    private float _lean;
    private long _targetFrame = -1;
    private float _keptLookSeconds;
    private bool _isManualRotation;
    private float _handPitch;
    private float _look;
    private float _yaw;
    private float _pitch;
    private Quaternion _roll = Quaternion.Identity;
    private TranPosRot _anchor;
    private Action? _cut;

    /// <summary>The player has turned the view; it is still his.</summary>
    public bool CameraWasRotatedManually => _keptLookSeconds > 0;

    /// <summary>The point that the rig stands at, in the world.</summary>
    protected virtual Vector3 TargetPoint
    {
        get
        {
            if (_targetFrame != Clock.FrameNumber && Car is { } car)
            {
                _targetFrame = Clock.FrameNumber;
                _target = ActivePreset!.IsFirstPerson ? FollowAnchor(car) : FollowCar(car);
            }

            return _target;
        }
    }

    /// <summary>Degrees that the view is to turn from the car's nose.</summary>
    protected float TargetHorizontalRotation { get; set; }

    /// <summary>Where the camera stands within the rig.</summary>
    public (Vector3 Position, Quaternion Rotation) GetDefaultTranInfo()
    {
        Transform eye = VirtualCamera!.Transform;
        (Vector3 Position, Quaternion Rotation) pose = (eye.LocalPosition, eye.LocalRotation * Quaternion.Inverse(_roll));
        for (Transform? node = eye.Parent; node is not null && node != Transform; node = node.Parent)
        {
            pose = ArtTool.GetTranInfoIfRemovePar(node.LocalPosition, node.LocalRotation, pose);
        }

        return pose;
    }

    protected override void OnLateFrame()
    {
        if (Car is not { } car || !car.IsAlive() || ActivePreset is not { } preset || !VirtualCamera)
        {
            return;
        }

        float dt = Clock.DeltaTime;
        if (preset.IsFirstPerson)
        {
            // Its place on the car or behind it counts from here, not from where a wall has pushed the eye.
            CameraParent.SetLocalPose(Arm, _armRotation);
        }

        if (car.CarView is { } view && view)
        {
            view.ShowHangingParts(isBeforeLens: preset.FirstPersonCamera == UseFirstPersonCamera.HoodCameraPos);
        }

        if (preset.EnableRotation)
        {
            LookAbout(car, preset, dt);
            RollEye(dt);
            Transform.Position = TargetPoint;
            TurnRoot(car, preset, dt);
            if (!car.IsSimulated)
            {
                Transform.Position += car.VisualTransform.Forward * MathEx.Clamp01(car.CurrentSpeed / 100) * preset.VelocityMultiplier;
            }
        }
        else
        {
            TargetHorizontalRotation = _handPitch = 0;
            _handAngle = default;
            Transform.Rotation = Rotations.Lerp(Transform.Rotation, Quaternion.Identity, FollowPart(preset, dt));
        }

        TurnPivots(car, preset, dt);
        OpenLens(car, preset, dt);
        Shake(car, preset, dt);
        MoveArm(preset, dt);
    }

    /// <summary>Degrees from the nose that the view turns to by itself.</summary>
    protected virtual void DoRotate(bool needRotate, bool isFirstPerson)
    {
        CameraPreset preset = ActivePreset!;
        ICar car = Car!;
        if (!needRotate || !car.VehicleIsGrounded)
        {
            TargetHorizontalRotation = 0;
        }
        else if (car.InRGear())
        {
            if (preset.EnableBackwardRotation)
            {
                // Over the side that the camera doesn't sit on.
                TargetHorizontalRotation = isFirstPerson && _anchor.LocalPosition.X > 0 ? -180 : 180;
            }
        }
        else if (car.CurrentSpeed > CreepingSpeed && car.VehicleDirection >= 0)
        {
            float slide = car.VelocityAngle.Clamp(-90, 90);
            TargetHorizontalRotation = MathEx.Lerp(slide * preset.AdditionalRotationMultiplier, slide, (MathF.Abs(car.VelocityAngle) - 90) / 90);
        }

        ForgetHand();
    }

    protected void ForgetHand()
    {
        _handPitch = 0;
        _handAngle = default;
    }

    /// <summary>The car's place, or its middle.</summary>
    protected Vector3 PointOf(ICar car) =>
        FocusCarBoundsCenter ? car.VisualTransform.TransformPoint(car.LocalBounds.Centre) : car.VisualTransform.Position;

    private static float FollowPart(CameraPreset preset, float dt) => preset.LerpStepRatio == 0 ? 1 : Smoothing.Part(preset.LerpStepRatio, dt);

    /// <summary>Right behind the car, as if it had always been there.</summary>
    private void JumpToCar(ICar car)
    {
        _target = _carPoint = AimAt(car);
        _heading = Heading(car) ?? _heading;
        _spun = 0;
        _targetFrame = -1;
        LookAhead();
        Transform.SetPose(_target, _heading);
    }

    private void LookAhead()
    {
        TargetHorizontalRotation = _look = _yaw = _pitch = _keptLookSeconds = 0;
        ForgetHand();
        HorizontalRotation.LocalRotation = VerticalRotation.LocalRotation = Quaternion.Identity;
    }

    private void LookAbout(ICar car, CameraPreset preset, float dt)
    {
        Vector2 delta = default;
        bool isHolding = false;
        if (UserControl)
        {
            (delta, isHolding, _isManualRotation) = (UserControl.ViewDelta, UserControl.Holding, UserControl.ManualCameraRotation);
        }

        if (isHolding && _isManualRotation && preset.EnableMouseRotation)
        {
            if (!CameraWasRotatedManually)
            {
                TargetHorizontalRotation = 0;
                ForgetHand();
            }

            float scale = preset.CamHandWindowMultiple;
            TargetHorizontalRotation += delta.X * scale * preset.CamHandHorRate;
            _handPitch -= delta.Y * scale * preset.CamHandVerRate;
            _handAngle.X = MathEx.Repeat(_handAngle.X + (delta.X * scale * preset.CamHandHorRate) + 180, 360) - 180;
            _keptLookSeconds = DelayAfterMouseMove;
        }
        else if (CameraWasRotatedManually)
        {
            // Whoever looks about while he stands may take his time.
            _keptLookSeconds -= car.CurrentSpeed > CreepingSpeed ? dt : 0;
        }
        else if (_spun == 0)
        {
            // Where a car slides to while it spins is no way to look.
            DoRotate(Vectors.Flat(car.Velocity).LengthSquared() > 0.1f, preset.IsFirstPerson);
        }
    }

    /// <summary>What the view turns about: always as high above the middle of the car, also when that lies on its roof.</summary>
    private Vector3 AimAt(ICar car)
    {
        float sunk = FocusCarBoundsCenter ? 0 : MiddleHeight * (1 - Vector3.Dot(car.VisualTransform.Up, Transform.Up));
        return PointOf(car) + (_physics ? Transform.TransformDirection(_physics.LocalCenterOffset - new Vector3(0, sunk, 0)) : default);
    }

    private Vector3 FollowCar(ICar car)
    {
        Vector3 before = _carPoint;
        _carPoint = AimAt(car);
        Vector3 from = _target;
        _hasLeapt = Vector3.Distance(before, _carPoint) > Leap + (2 * car.CurrentSpeed * Clock.DeltaTime);
        if (_hasLeapt || car is { IsSimulated: false, RB.IsKinematic: true })
        {
            // What carries the car keeps to no speed that the view could follow, and through a gate it goes along.
            from += _carPoint - before;
            before = _carPoint;
        }

        float rate = ActivePreset!.LerpStepRatio;
        if (rate == 0)
        {
            return _carPoint;
        }

        Vector3 point = Smoothing.Follow(from, before, _carPoint, rate, Clock.DeltaTime);

        // Fast cars run away from the eye a little, but none backs out of the picture.
        return point - (Transform.Forward * MathF.Max(0, Vector3.Dot(point - _carPoint, Transform.Forward)));
    }

    private Vector3 FollowAnchor(ICar car)
    {
        CameraPreset preset = ActivePreset!;
        Vector2 rates = _isManualRotation ? new Vector2(preset.CamHandHorLerp, preset.CamHandVerLerp) : new Vector2(preset.CamHorizonLerp, preset.CamVerticalLerp);
        TranPosRot found = car.CarCameraPoses.GetPersonCameraPosWhenMouseOffset(
            preset.FirstPersonCamera, GetDefaultTranInfo(), preset.ViewData, preset.GetFollowSnakeOffset(GetIsFollowedByFormationCar),
            new Vector2(0, _curvePitch), _roll, _cut ??= CutCamera, _handAngle, rates);
        if (!found.IsNull)
        {
            _anchor = found;
        }

        return _anchor.Position;
    }

    private void TurnRoot(ICar car, CameraPreset preset, float dt)
    {
        float spun = _spun;
        _spun = 0;
        if (preset.IsFirstPerson)
        {
            Transform.Rotation = Rotations.Lerp(Transform.Rotation, _anchor.Rotation, FollowPart(preset, dt));
            return;
        }

        if (preset.OnlyYRotation)
        {
            Transform.Rotation = Rotations.Lerp(Transform.Rotation, Quaternion.Identity, FollowPart(preset, dt));
            return;
        }

        Quaternion before = _heading;
        Quaternion? nose = Heading(car);
        _heading = nose ?? before;
        if (_hasLeapt)
        {
            Transform.Rotation = _heading * Quaternion.Inverse(before) * Transform.Rotation;
            return;
        }

        float steepness = MathF.Max(_lean, LeanOn(Transform.Up));
        float rateX = MathEx.Lerp(preset.SurfaceLerpX, WallLerp, steepness);
        float rateY = MathEx.Lerp(preset.SurfaceLerpY, WallLerp, steepness);
        if (IsSteep(Transform) || IsSteep(car.VisualTransform))
        {
            // Near the vertical, angles about the world's axes leap.
            Transform.Rotation = Rotations.Slerp(Transform.Rotation, _heading, Smoothing.Part(rateY, dt));
            return;
        }

        (Vector3 now, Vector3 from, Vector3 to) = (Transform.EulerAngles, Rotations.ToEuler(before), Rotations.ToEuler(_heading));
        if (nose is not null)
        {
            float turn = spun + MathEx.DeltaAngle(from.Y + spun, to.Y);
            _spun = (turn - turn.Clamp(-FastestTurn * dt, FastestTurn * dt)) % 360;
            to.Y -= _spun;
            _heading = Rotations.FromEuler(to);
        }

        Transform.Rotation = Rotations.FromEuler(
            Smoothing.FollowAngle(now.X, from.X, to.X, rateX, dt),
            Smoothing.FollowAngle(now.Y, from.Y, to.Y, rateY, dt),
            Smoothing.FollowAngle(now.Z, from.Z, to.Z, rateY, dt));
    }

    private static bool IsSteep(Transform shape) => MathF.Abs(shape.Forward.Y) > 0.85f || shape.Up.Y < 0.2f;

    /// <summary>Along the car's nose, leaning only on ground steeper than 30 degrees. None while that shows nothing to follow.</summary>
    private Quaternion? Heading(ICar car)
    {
        bool isLongFlight = !car.VehicleIsGrounded && car.VehicleIsGroundedTime >= ActivePreset!.VehAirTimeThre && car.CurrentSpeed > CreepingSpeed;
        Transform shape = car.VisualTransform;
        Vector3 ground = GroundNormal();

        // A car that turns over would swing the view round with its nose. One that drives through a looping takes it along.
        if (isLongFlight || (IsSteep(shape) && Vector3.Dot(ground, shape.Up) < 0.8f))
        {
            return null;
        }

        _lean = LeanOn(ground);
        return Rotations.LookRotation(shape.Forward, Vector3.Lerp(Vector3.UnitY, ground, _lean));
    }

    private static float LeanOn(Vector3 ground) => MathEx.Clamp01((Vectors.Angle(ground, Vector3.UnitY) - 30) / 60);

    private Vector3 GroundNormal()
    {
        Vector3 sum = default;
        if (carController is { } physical)
        {
            foreach (Wheel wheel in physical.Wheels)
            {
                sum += wheel.IsGrounded ? wheel.GetHit.Normal : default;
            }
        }

        return sum == default ? Vector3.UnitY : Vector3.Normalize(sum);
    }

    /// <summary>How far the player can raise the eye, as a share. From above a roof he would see that, and of his car only the luggage.</summary>
    private float RoomToRise(ICar car)
    {
        Vector3 middle = car.VisualTransform.Position + (Transform.Up * MiddleHeight);
        return PhysicsWorld.Raycast(middle, Transform.Up, out RayHit roof, HighRoof, s_things) && IsThing(roof.Collider)
            ? MathEx.InverseLerp(LowRoof, HighRoof, roof.Distance + MiddleHeight)
            : 1;
    }

    private void TurnPivots(ICar car, CameraPreset preset, float dt)
    {
        float nose = MathEx.DeltaAngle(0, car.VisualTransform.EulerAngles.X);
        bool isLongFlight = !car.VehicleIsGrounded && car.VehicleIsGroundedTime >= preset.VehAirTimeThre;
        float own = isLongFlight ? preset.CamVerticalAir : MathEx.Lerp(preset.CamVerticalLand + (nose * preset.CamVerticalAngleMultiple), preset.CamVerticalAir, _lean);
        float raised = _handPitch <= 0 ? _handPitch : MathF.Min(_handPitch, (preset.MaxVerticalAngle - own) * RoomToRise(car));
        float wanted = (own + raised).Clamp(preset.MinVerticalAngle, preset.MaxVerticalAngle);
        if (CameraWasRotatedManually)
        {
            // What the limits cut off must not have to be dragged back first.
            _handPitch = _handAngle.Y = wanted - own;
        }

        _curvePitch = CurvePitch(dt);
        if (preset.IsFirstPerson)
        {
            return;
        }

        dt = Clock.UnscaledDeltaTime;
        _look = CameraWasRotatedManually ? TargetHorizontalRotation : MathEx.MoveTowardsAngle(_look, TargetHorizontalRotation, FastestLook * dt);
        _yaw = MathEx.LerpAngle(_yaw, _look, Smoothing.Part(_isManualRotation ? preset.CamHandHorLerp : preset.CamHorizonLerp, dt));
        _pitch = MathEx.Lerp(_pitch, wanted, Smoothing.Part(_isManualRotation ? preset.CamHandVerLerp : preset.CamVerticalLerp, dt));
        HorizontalRotation.LocalRotation = Rotations.FromEuler(0, _yaw, 0);
        VerticalRotation.LocalRotation = Rotations.FromEuler(_pitch + _curvePitch, 0, 0);
    }
}
