using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;
using Jitter2.Unmanaged;

namespace Tovan.Engine.Physics;

/// <summary>What the solver knows of one wheel on the ground: spring, tyre and brake are solved together with all contacts.</summary>
/// <remarks>
/// The tyre is a drag whose strength follows from the slip, so the force is computed anew in every iteration: taken once per
/// step, a braked car creeps down its slope.
/// </remarks>
[StructLayout(LayoutKind.Sequential)]
internal struct WheelRow
{
    /// <summary>N/m beyond full compression; softer, and the hull hits the ground first.</summary>
    private const float BumpStopStiffness = 400_000;

    /// <summary>N·s/m beyond full compression.</summary>
    private const float BumpStopDamping = 12_000;

    /// <summary>m/s below which slip stops being a share of speed, so that a standing car has grip.</summary>
    private const float CrawlSpeed = 0.0005f;

    private const float QuarterTurns = 2 / MathF.PI;

    // The solver's own header: these five, in this order.
#pragma warning disable CS0649, CS0169, IDE0044, IDE0051
    private int _index;
    private uint _dispatchId;
    private ulong _constraintId;
    private JHandle<RigidBodyData> _body;
    private JHandle<RigidBodyData> _world;
#pragma warning restore CS0649, CS0169, IDE0044, IDE0051

    public JVector Normal;
    public JVector Forward;
    public JVector Side;

    /// <summary>From the centre of mass to where the forces act.</summary>
    public JVector Arm;

    /// <summary>Of what the wheel stands on.</summary>
    public JVector GroundVelocity;

    /// <summary>Between the ground's normal and the car's up.</summary>
    public float Cosine;

    /// <summary>Metres the wheel hangs below full compression.</summary>
    public float Extension;

    public float Travel;
    public float Spring;
    public float Damper;
    public float StaticLoad;
    public float RestExtension;
    public float Radius;
    public float SpinInertia;
    public float MotorTorque;
    public float BrakeTorque;
    public float SpinDamping;

    /// <summary>rad/s.</summary>
    public float Spin;

    public FrictionCurve ForwardCurve;
    public FrictionCurve SideCurve;

    /// <summary>Slips are told as a share of at least this speed.</summary>
    public float ReportedSpeed;

    public float ForwardSlip;
    public float SideSlip;

    // N·s of this substep; the next one starts from them.
    public float NormalImpulse;
    public float ForwardImpulse;
    public float SideImpulse;

    private float _softness;
    private float _bias;
    private float _normalMass;
    private float _spinBefore;

    /// <summary>The extension was just measured: no need to predict it.</summary>
    public bool IsFresh;

    public static void Prepare(ref ConstraintData data, in TimeStep step)
    {
        ref WheelRow wheel = ref Unsafe.As<ConstraintData, WheelRow>(ref data);
        ref RigidBodyData body = ref wheel._body.Data;
        wheel.PrepareSpring(ref body, step.SubstepDt);
        wheel.Push(ref body, wheel.Normal, wheel.NormalImpulse / wheel.Cosine);
        wheel.Push(ref body, wheel.Forward, wheel.ForwardImpulse);
        wheel.Push(ref body, wheel.Side, wheel.SideImpulse);
        wheel._spinBefore = wheel.Spin;
    }

    public static void Iterate(ref ConstraintData data, in TimeStep step)
    {
        ref WheelRow wheel = ref Unsafe.As<ConstraintData, WheelRow>(ref data);
        ref RigidBodyData body = ref wheel._body.Data;
        float load = wheel.SolveSpring(ref body, step.SubstepDt);
        wheel.SolveForward(ref body, load, step.SubstepDt);
        wheel.SolveSideways(ref body, load, step.SubstepDt);
        wheel.MeasureSlips(ref body);
    }

    public void ClearImpulses() => NormalImpulse = ForwardImpulse = SideImpulse = 0;

    /// <summary>A soft constraint along the normal: spring, damper and bump stop, never pulling.</summary>
    private void PrepareSpring(ref RigidBodyData body, float seconds)
    {
        float rate = JVector.Dot(PointVelocity(body), Normal) / Cosine;
        if (!IsFresh)
        {
            Extension = MathF.Min(Travel, Extension + (rate * seconds));
        }

        IsFresh = false;
        float stiffness = Spring;
        float damping = Damper;
        float force = StaticLoad + (stiffness * (RestExtension - Extension));

        // Near the end of the travel the force fades out instead of breaking off.
        float most = BumpStopStiffness * (Travel - Extension);
        if (most < force)
        {
            force = most;
            stiffness = BumpStopStiffness;
        }

        if (Extension < 0 && Travel > 0.01f)
        {
            force -= BumpStopStiffness * Extension;
            stiffness += BumpStopStiffness;
            damping += BumpStopDamping;
        }

        float firmness = damping + (seconds * stiffness);
        _softness = 1 / (seconds * firmness);
        _bias = force / firmness;
        _normalMass = 1 / ((InverseMass(body, Normal) / (Cosine * Cosine)) + _softness);
    }

    private float SolveSpring(ref RigidBodyData body, float seconds)
    {
        float rate = JVector.Dot(PointVelocity(body), Normal) / Cosine;
        float before = NormalImpulse;
        NormalImpulse = MathF.Max(0, before - (_normalMass * (rate - _bias + (_softness * before))));
        Push(ref body, Normal, (NormalImpulse - before) / Cosine);
        return NormalImpulse / seconds / Cosine;
    }

    /// <summary>Wheel spin and ground speed in closed form, with the brake holding the wheel where it is strong enough.</summary>
    private void SolveForward(ref RigidBodyData body, float load, float seconds)
    {
        JVector velocity = PointVelocity(body);
        float speed = JVector.Dot(velocity, Forward);
        float reference = MathF.Max(MathF.Abs(speed), CrawlSpeed);
        float drag = load * ForwardCurve.PerSlip(MathF.Abs(speed - (Spin * Radius)) / reference) / reference;

        float inverseMass = InverseMass(body, Forward);
        float freeSpeed = speed - (inverseMass * ForwardImpulse);
        float coupled = drag / (1 + (inverseMass * seconds * drag));
        float inertia = SpinInertia / seconds;
        float torque = (inertia * _spinBefore) + MotorTorque + (Radius * coupled * freeSpeed);
        Spin = MathF.Abs(torque) <= BrakeTorque
            ? 0
            : (torque - MathF.CopySign(BrakeTorque, torque)) / (inertia + (Radius * Radius * coupled) + SpinDamping);
        float impulse = -coupled * (freeSpeed - (Spin * Radius)) * seconds;
        Push(ref body, Forward, impulse - ForwardImpulse);
        ForwardImpulse = impulse;
    }

    private void SolveSideways(ref RigidBodyData body, float load, float seconds)
    {
        JVector velocity = PointVelocity(body);
        float reference = MathF.Max(MathF.Abs(JVector.Dot(velocity, Forward)), CrawlSpeed);
        float speed = JVector.Dot(velocity, Side);
        float size = MathF.Abs(speed);
        float drag = size < 1e-7f
            ? load * SideCurve.PerSlip(0) * QuarterTurns / reference
            : load * SideCurve.At(MathF.Atan2(size, reference) * QuarterTurns) / size;
        float inverseMass = InverseMass(body, Side);
        float freeSpeed = speed - (inverseMass * SideImpulse);
        float impulse = -drag * freeSpeed * seconds / (1 + (inverseMass * seconds * drag));
        Push(ref body, Side, impulse - SideImpulse);
        SideImpulse = impulse;
    }

    /// <summary>Here and not after the step: the body's drag would falsify them.</summary>
    private void MeasureSlips(ref RigidBodyData body)
    {
        JVector velocity = PointVelocity(body);
        float speed = JVector.Dot(velocity, Forward);
        float reference = MathF.Max(MathF.Abs(speed), ReportedSpeed);
        ForwardSlip = (speed - (Spin * Radius)) / reference;
        SideSlip = MathF.Atan2(JVector.Dot(velocity, Side), reference) * QuarterTurns;
    }

    private readonly JVector PointVelocity(in RigidBodyData body) =>
        body.Velocity + JVector.Cross(body.AngularVelocity, Arm) - GroundVelocity;

    /// <summary>How easily the body gives way at the wheel in one direction.</summary>
    private readonly float InverseMass(in RigidBodyData body, in JVector direction)
    {
        JVector lever = JVector.Cross(Arm, direction);
        return body.InverseMassVector.X + JVector.Dot(lever, JVector.Transform(lever, body.InverseInertiaWorld));
    }

    private readonly void Push(ref RigidBodyData body, in JVector direction, float impulse)
    {
        body.Velocity += direction * (impulse * body.InverseMassVector.X);
        body.AngularVelocity += JVector.Transform(JVector.Cross(Arm, direction) * impulse, body.InverseInertiaWorld);
    }
}
