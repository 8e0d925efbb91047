/*
 * Describes the four untuned wheels of a model and moves their settings to and from live
 * components. Setting Front or Back fills both sides of an axle from one wheel through Mirror.
 * Collider and Wheel each pair an ApplyTo, which writes the settings to a component, with a
 * CaptureFrom, which reads them back. A setting added to such a class has to go into both methods,
 * or it is lost on the way.
 */
using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The four wheels of a model.</summary>
public sealed class WheelsConfig
{
    public WheelConfig FrontLeft = new();
    public WheelConfig FrontRight = new();
    public WheelConfig BackLeft = new();
    public WheelConfig BackRight = new();

    /// <summary>For files, where an axle is written once: the right wheel, of which the left one is the mirror image.</summary>
    public WheelConfig Front
    {
        // The right side of the assignment is evaluated first, so a null value throws in Mirror
        // before either wheel is replaced. The right wheel is the given object itself, the left
        // one a clone.
        set => (FrontRight, FrontLeft) = (value, value.Mirror());
    }

    public WheelConfig Back
    {
        set => (BackRight, BackLeft) = (value, value.Mirror());
    }

    /// <summary>One wheel, untuned.</summary>
    public sealed class WheelConfig
    {
        public bool IsHandBrake;
        public Vector3 Position;
        public Vector3 Scale = Vector3.One;

        /// <summary>Of the wheel that is seen.</summary>
        public Vector3 ViewScale = Vector3.One;

        public Collider WheelCollider = new();
        public Wheel Wheel = new();

        internal WheelConfig Mirror()
        {
            // The clone is shallow: both wheels of the axle share one Collider and one Wheel
            // object, so a change inside either shows on both sides. Position and the scales are
            // structs and belong to each wheel alone.
            WheelConfig other = (WheelConfig)MemberwiseClone();
            // Only X is flipped: (0.8, 0.3, 1.4) becomes (-0.8, 0.3, 1.4). WheelTuning reads its
            // outward direction from this sign.
            other.Position = Position * new Vector3(-1, 1, 1);
            return other;
        }
    }

    /// <summary>Spring and tyre.</summary>
    public sealed class Collider
    {
        public float Mass = 20;
        public float Radius = 0.5f;
        public float WheelDampingRate = 0.25f;
        public float SuspensionDistance = 0.3f;
        public float ForceAppPointDistance;

        /// <summary>The hub at full compression, from where it rests.</summary>
        public Vector3 Center;

        /// <summary>
        /// Its TargetPosition runs against Wheel.SuspensionPos, where 0 is extended and 1
        /// compressed.
        /// </summary>
        public JointSpring SuspensionSpring = new();
        public WheelFriction Friction;

        internal void ApplyTo(WheelCollider tyre)
        {
            tyre.Mass = Mass;
            tyre.Radius = Radius;
            tyre.WheelDampingRate = WheelDampingRate;
            tyre.SuspensionDistance = SuspensionDistance;
            tyre.ForceAppPointDistance = ForceAppPointDistance;
            tyre.Centre = Center;
            tyre.SuspensionSpring = new SuspensionSpring(SuspensionSpring.Spring, SuspensionSpring.Damper, SuspensionSpring.TargetPosition);
            // The curves bring their own stiffness. A wheel that has already stepped goes on using
            // the stiffness it first read until its ForgetStiffness is called.
            tyre.ForwardFriction = Friction.Forward;
            tyre.SidewaysFriction = Friction.Sideways;
            // The prefix is needed because plain Wheel means the nested settings class here, not
            // the component.
            Car.Wheel.ConfigureVehicleSubsteps(tyre);
        }

        internal void CaptureFrom(WheelCollider tyre)
        {
            Mass = tyre.Mass;
            Radius = tyre.Radius;
            WheelDampingRate = tyre.WheelDampingRate;
            SuspensionDistance = tyre.SuspensionDistance;
            ForceAppPointDistance = tyre.ForceAppPointDistance;
            Center = tyre.Centre;
            (SuspensionSpring.Spring, SuspensionSpring.Damper, SuspensionSpring.TargetPosition) =
                (tyre.SuspensionSpring.Spring, tyre.SuspensionSpring.Damper, tyre.SuspensionSpring.TargetPosition);
            // Takes the curves as they are now. Once the wheel has stepped, their stiffness
            // includes the ground's grip: an own stiffness of 1 on ground with grip 0.6 is read as
            // 0.6.
            Friction = new WheelFriction { Forward = tyre.ForwardFriction, Sideways = tyre.SidewaysFriction };
        }
    }

    public sealed class JointSpring
    {
        /// <summary>N/m.</summary>
        public float Spring = 35_000;

        /// <summary>N·s/m.</summary>
        public float Damper = 4_500;

        /// <summary>0 fully compressed, 1 fully extended.</summary>
        public float TargetPosition = 0.5f;
    }

    /// <summary>What the wheel does on the car.</summary>
    public sealed class Wheel
    {
        public float Health = 100;
        public float MaxDamage = float.PositiveInfinity;
        public WheelType WheelType;
        public float SteerPercent;
        public bool DriveWheel;
        /// <summary>
        /// Foot and hand brake are both shares of this torque, so at the default of 0 neither
        /// brakes. With 2000 and a HandBrakeRatio of 0.5 the hand brake asks for 1000.
        /// </summary>
        public float MaxBrakeTorque;
        public float HandBrakeRatio;
        public bool HandBrakeWheel;
        /// <summary>
        /// Scales with the car's mass: a bar of 0.5, a difference of 0.2 in SuspensionPos between
        /// the two wheels and a mass of 1500 give 0.5 * 0.2 * 3 * 1500 = 450 of force.
        /// </summary>
        public float AntiRollBar;
        public float AntiRollBarInAir;
        public float MaxSuspensionWheelAngle;
        public bool DependentSuspension;

        /// <summary>
        /// Leaves AntiRollWheel alone; while that is unset, the anti-roll values written here have
        /// no effect.
        /// </summary>
        internal void ApplyTo(Car.Wheel wheel)
        {
            wheel.Health = Health;
            wheel.MaxDamage = MaxDamage;
            wheel.WheelType = WheelType;
            wheel.SteerPercent = SteerPercent;
            wheel.DriveWheel = DriveWheel;
            wheel.MaxBrakeTorque = MaxBrakeTorque;
            wheel.HandBrakeRatio = HandBrakeRatio;
            wheel.HandBrakeWheel = HandBrakeWheel;
            wheel.AntiRollBar = AntiRollBar;
            wheel.AntiRollBarInAir = AntiRollBarInAir;
            wheel.MaxSuspensionWheelAngle = MaxSuspensionWheelAngle;
            wheel.DependentSuspension = DependentSuspension;
        }

        internal void CaptureFrom(Car.Wheel wheel)
        {
            Health = wheel.Health;
            MaxDamage = wheel.MaxDamage;
            WheelType = wheel.WheelType;
            SteerPercent = wheel.SteerPercent;
            DriveWheel = wheel.DriveWheel;
            MaxBrakeTorque = wheel.MaxBrakeTorque;
            HandBrakeRatio = wheel.HandBrakeRatio;
            HandBrakeWheel = wheel.HandBrakeWheel;
            AntiRollBar = wheel.AntiRollBar;
            AntiRollBarInAir = wheel.AntiRollBarInAir;
            MaxSuspensionWheelAngle = wheel.MaxSuspensionWheelAngle;
            DependentSuspension = wheel.DependentSuspension;
        }
    }
}
