/*
 * Grades how the car meets the ground and turns landings and hits into dips and rolls of the view.
 * StepLanding notices the change from leaping to standing, and OnBodyHit receives contacts of the
 * body; both ask ChangeKnockGroundGrade, which alone decides whether the request may follow the
 * present grade and then calls Bob or Strike. Two timers, advanced on each StepLanding, separate
 * one landing from the next. Fall speeds come from _speedHistory, which must still hold the steps
 * before the impact when a landing is handled. Apply measures the car's overhangs, against which
 * IsKnockGround compares its tilt.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>Landings on the wheels, strikes on the body, and hits against walls.</content>
public sealed partial class CameraSkewRotate
{
    /// <summary>
    /// Seconds after a landing on the wheels in which a strike of the body may still follow as
    /// Severe.
    /// </summary>
    private const float WAIT_SEVERE_TIME_MAX = 0.2f;
    /// <summary>
    /// Seconds after that, or after a strike, before a new flight can be accepted.
    /// </summary>
    private const float STAY_TIME_MAX = 0.2f;

    // Degrees that the car may dive forward and backward before its body touches the ground.
    private float _noseAngle;
    private float _tailAngle;
    /// <summary>
    /// Remembers the flight, so that only the first step back on the ground counts as a landing.
    /// </summary>
    private bool _isFlying;
    private float _waitSevereTimer;
    private float _stayTimer;

    /// <summary>How the last landing was taken.</summary>
    public KnockGroundGrade KGG { get; private set; }

    public bool IsCanCameraSevere => KGG is KnockGroundGrade.NoKnock or KnockGroundGrade.Ordinary;

    /// <summary>Whether the body, not the wheels, meets the ground below.</summary>
    /// <param name="totalAngle">Degrees between car and ground.</param>
    public bool IsKnockGround(out float totalAngle, out bool isRight, out bool isFront)
    {
        (totalAngle, isRight, isFront) = (0, true, true);
        // Needs a car: Init must have been given one before this is called.
        Transform car = _car!.Transform;
        Vector3 normal = GroundMotion.NormalUnder(
            car.TransformPoint(new Vector3(-0.5f, 0, 0.5f)), car.TransformPoint(new Vector3(0.5f, 0, 0.5f)), car.TransformPoint(new Vector3(-0.5f, 0, -0.5f)),
            out bool isComplete);
        if (!isComplete)
        {
            // Over an edge anything may strike.
            return true;
        }

        // Builds a frame that lies on the ground but keeps the car's heading. Seen from it, the
        // car's up axis leans towards +Z when the nose points down and towards +X when the car
        // leans to the right.
        Quaternion ground = Rotations.LookRotation(Vectors.ProjectOnPlane(car.Forward, normal), normal);
        Vector3 up = Vector3.Transform(car.Up, Quaternion.Inverse(ground));
        (isFront, isRight) = (up.Z >= 0, up.X >= 0);
        totalAngle = Vectors.Angle(up, Vector3.UnitY);
        // Leaves out the sideways lean. With the nose 20 degrees down, up is (0, 0.94, 0.34) and
        // dive is 20, so the body strikes if _noseAngle is smaller. The last test does the same
        // for the sideways lean alone.
        float dive = Vectors.Angle(up with { X = 0 }, Vector3.UnitY);
        return (up.Z > 0 && dive > _noseAngle) || (up.Z < 0 && dive > _tailAngle)
            || Vectors.Angle(up with { Z = 0 }, Vector3.UnitY) > GetActivePreset.carBodyKnockGround_LateralAngle;
    }

    /// <summary>Asks for a grade; one that can't follow the present one is passed over.</summary>
    public void ChangeKnockGroundGrade(KnockGroundGrade grade, float totalAngle, bool isRight, bool isFront)
    {
        // The order is NoKnock in flight, Ordinary on the wheels, Stay, and NoKnock again. Severe
        // may cut in from NoKnock or Ordinary and is stored as Stay, so a body that scrapes along
        // does not strike again and again. A request that fits no case changes nothing.
        switch (grade)
        {
            case KnockGroundGrade.NoKnock when KGG == KnockGroundGrade.Stay && _stayTimer <= 0:
                KGG = grade;
                break;
            case KnockGroundGrade.Ordinary when KGG == KnockGroundGrade.NoKnock:
                KGG = grade;
                // Starts at one step instead of 0, because HasPassed takes 0 for a stopped timer.
                _waitSevereTimer = Clock.FixedStep;
                Bob(totalAngle);
                break;
            case KnockGroundGrade.Severe when IsCanCameraSevere:
                KGG = KnockGroundGrade.Stay;
                // Stops the wait, since the strike has already led to Stay.
                _waitSevereTimer = 0;
                _stayTimer = Clock.FixedStep;
                Strike(isRight);
                break;
            case KnockGroundGrade.Stay when KGG == KnockGroundGrade.Ordinary:
                KGG = grade;
                _stayTimer = Clock.FixedStep;
                break;
        }
    }

    /// <summary>Rolls the view by what a hit took of the speed.</summary>
    public void CollisionObstacle(Vector3 lastVelocity, Vector3 nowVelocity)
    {
        if (_car is { } car)
        {
            Vector3 lost = car.Transform.InverseTransformDirection(nowVelocity - lastVelocity);
            CameraSkewPreset at = GetActivePreset;
            // A length has no sign, so the side of the roll comes from the preset's multipliers
            // and not from where the car was hit.
            Roll(at.CamCrushRotateV2WMult * Vectors.Flat(lost).Length(), at.CamCrushRotatePeakMult);
        }
    }

    private void StepLanding()
    {
        if (IsLeaping)
        {
            _isFlying = true;
            // Asked on each step of the flight, because it is refused while the grade is Ordinary
            // or the stay timer runs. A hop that ends before it is accepted causes no new bob.
            ChangeKnockGroundGrade(KnockGroundGrade.NoKnock, 0, true, true);
        }
        else if (_isFlying)
        {
            _isFlying = false;
            // Only the angle and the sides are used here; a strike is reported by OnBodyHit.
            IsKnockGround(out float angle, out bool isRight, out bool isFront);
            ChangeKnockGroundGrade(KnockGroundGrade.Ordinary, angle, isRight, isFront);
        }

        if (HasPassed(ref _waitSevereTimer, WAIT_SEVERE_TIME_MAX))
        {
            ChangeKnockGroundGrade(KnockGroundGrade.Stay, 0, true, true);
        }

        // The result is not needed: it is the timer's return to 0 that lets NoKnock through.
        HasPassed(ref _stayTimer, STAY_TIME_MAX);
    }

    /// <summary>A timer at 0 does not run.</summary>
    private static bool HasPassed(ref float timer, float limit)
    {
        timer += timer > 0 ? Clock.FixedStep : 0;
        if (timer <= limit)
        {
            return false;
        }

        timer = 0;
        return true;
    }

    private void OnBodyHit(Contact contact)
    {
        // Ground contacts that come during Stay are handled below like a hit on a wall, by the
        // change since the last recorded velocity.
        if (contact.OtherLayer == Layers.Ground && IsCanCameraSevere)
        {
            IsKnockGround(out _, out bool isRight, out bool isFront);
            ChangeKnockGroundGrade(KnockGroundGrade.Severe, 90, isRight, isFront);
        }
        else if (_speedHistory.Count > 0)
        {
            CollisionObstacle(_speedHistory[^1], _car!.RB.Velocity);
        }
    }

    /// <summary>m/s downward just before the landing.</summary>
    private float FallSpeed() => _speedHistory.Count == 0 ? 0 : _speedHistory[Math.Max(0, _speedHistory.Count - 2)].Y;

    /// <summary>As the springs do: a flat landing is shared by all wheels, a tilted one is not.</summary>
    private void Bob(float totalAngle)
    {
        CarController car = _car!;
        CameraSkewPreset at = GetActivePreset;
        float share = 1f / car.Wheels.Count;
        // With four wheels a flat landing puts 0.25 of the mass on the spring, a tilt of 30
        // degrees 0.25 + 0.5 * 0.75 = 0.625, and one of 90 degrees all of it.
        float mass = car.RB.Mass * (share + (totalAngle.SinD() * (1 - share)));
        float give = 0;
        foreach (Wheel wheel in car.Wheels)
        {
            SuspensionSpring spring = wheel.TyreCollider.SuspensionSpring;
            give += ((spring.Damper * at.CamDamperMult) + (spring.Spring * at.CamKMult)) * share;
        }

        // Multipliers of 0, the preset's defaults, give 0 here; the test keeps that from becoming
        // a division by zero.
        if (give > 0 && _channels!.FallGroundCurve_AngleVertical.IsUnlock)
        {
            // Negative while falling, being the plain Y of the last velocity but one. If the
            // recorded Y values end in -7, -8, -2, this is -8, not the -2 that the impact may
            // already have slowed.
            float fall = FallSpeed();
            // A mass m that meets a spring of stiffness k at speed v presses it in by v * sqrt(m /
            // k). The sign of the fall stays, so the view dips.
            float peak = Dip(MathF.Sqrt(mass / give) * fall, at.FallGroundAngleLimit_Suspend);
            _channels.FallGroundCurve_AngleVertical.Add(
                new OscillationRegressionFunc(1, peak, fall * at.FallGroundVMult_Suspend, at.FastCurveShrinkageCoefficient_Oscillation, default));
        }
    }

    private void Strike(bool isRight)
    {
        CameraSkewPreset at = GetActivePreset;
        float fall = FallSpeed();
        if (_channels!.FallGroundCurve_AngleVertical.IsUnlock)
        {
            float peak = Dip(fall * MathF.Sqrt(_car!.RB.Mass) * at.FallGroundPeakMult_CarBody, at.FallGroundAngleLimit_CarBody);
            _channels.FallGroundCurve_AngleVertical.Add(
                new OffsetRegressionFunc(peak, fall * at.FallGroundVMult_CarBody, at.FastCurveShrinkageCoefficient_Offset, default));
        }

        // The absolute value leaves the side to isRight alone.
        Roll(at.FallGroundCamCrushRotateV2WMult * MathF.Abs(fall) * (isRight ? 1 : -1), at.FallGroundCamCrushRotatePeakMult);
    }

    private void Roll(float speed, float peakShare)
    {
        if (_channels is { HitWallLateralCurve_RotateHorizontal: { IsUnlock: true } roll })
        {
            roll.Add(new OffsetRegressionFunc(speed * peakShare, speed, GetActivePreset.FastCurveShrinkageCoefficient_Offset, default));
        }
    }

    /// <summary>Limited, and less while the player looks down on the car.</summary>
    private float Dip(float peak, float limit)
    {
        peak = peak.Clamp(-limit, limit);
        // DeltaAngle turns 350 degrees into -10, so a view from below does not pass for a steep
        // one from above.
        float raised = _rig ? MathEx.DeltaAngle(0, _rig.VerticalRotation.LocalEulerAngles.X) : 0;
        const float Usual = 5;
        // A dip of -8 at 25 degrees with a ratio of 0.2 becomes -8 + 20 * 0.2 = -4. Min stops it
        // at 0, so a large ratio can't turn a dip into a rise.
        return peak < 0 && raised > Usual ? MathF.Min(0, peak + ((raised - Usual) * GetActivePreset.CameraTiltUpAngleCompensationRatio)) : peak;
    }

    /// <summary>The car's shape may have changed: how far may it dive?</summary>
    private void Apply()
    {
        // Comes before the early return because no request is accepted from Nil; from Stay the
        // next flight can begin the round.
        KGG = KGG == KnockGroundGrade.Nil ? KnockGroundGrade.Stay : KGG;
        if (_car is not { FL_Wheel: { } front, BL_Wheel: { } back } car || car.SceneObject.GetComponentInChildren<AdaptOfDiffSurface>() is not { } body)
        {
            return;
        }

        // Starts above any point, with Z at 0. Points count only with Z above or below 0, so a Z
        // that is still 0 afterwards means that this end has none, and the angles are left as they
        // were.
        Vector3 nose = new(0, float.MaxValue, 0);
        Vector3 tail = nose;
        foreach (Transform point in body.PointArray)
        {
            Vector3 place = car.Transform.InverseTransformPoint(point.Position);
            nose = place.Z > 0 && place.Y < nose.Y ? place : nose;
            tail = place.Z < 0 && place.Y < tail.Y ? place : tail;
        }

        if (nose.Z != 0 && tail.Z != 0)
        {
            _noseAngle = DiveAngle(car, front, nose);
            _tailAngle = DiveAngle(car, back, tail);
        }
    }

    private static float DiveAngle(CarController car, Wheel wheel, Vector3 lowest)
    {
        // The lowest point of the tyre, in the car's own space. With a body point 0.3 m higher and
        // 0.8 m further out, the car can dive atan(0.3 / 0.8), about 20.6 degrees, before that
        // point touches the ground.
        Vector3 foot = car.Transform.InverseTransformPoint(wheel.Transform.Position) - new Vector3(0, wheel.Radius, 0);
        return MathF.Atan2(MathF.Abs(foot.Y - lowest.Y), MathF.Abs(foot.Z - lowest.Z)) * MathEx.RadiansToDegrees;
    }
}
