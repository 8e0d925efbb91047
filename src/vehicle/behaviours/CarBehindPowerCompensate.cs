using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>In a duel the engine of the car behind pulls harder, the more the farther it is behind.</summary>
public sealed class CarBehindPowerCompensate : CarComponent
{
    private CarController _car = null!;

    public bool IsAI { get; set; }

    /// <summary>Whether the car is in a duel.</summary>
    public Func<bool>? IsInPKGetter { get; set; }

    /// <summary>Metres that the leader has left to the goal.</summary>
    public Func<float>? NumberOneToTerminusDisGetter { get; set; }

    /// <summary>Metres that this car has left to the goal.</summary>
    public Func<float>? PlayerToTerminusDisGetter { get; set; }

    /// <summary>Share of the torque that comes on top.</summary>
    public float PursuitAdditionalPower { get; private set; }

    /// <summary>Metres behind the leader; 0 or less for the leader, and while nobody measures.</summary>
    public float DisDifference => NumberOneToTerminusDisGetter is { } leader && PlayerToTerminusDisGetter is { } own ? own() - leader() : 0;

    public bool IsNumberOne => DisDifference <= 0;

    protected override void OnCreated()
    {
        _car = GetComponent<CarController>()!;
        _car.CurrentMotorTorqueModifier += CurrentMotorTorqueModifier;
    }

    protected override void OnDestroyed()
    {
        _car.CurrentMotorTorqueModifier -= CurrentMotorTorqueModifier;

        // They know the match, which must not live as long as the last one who remembers this car.
        IsInPKGetter = null;
        NumberOneToTerminusDisGetter = PlayerToTerminusDisGetter = null;
    }

    protected override void OnPhysicsStep()
    {
        Config config = _car.CarComponents.CarBehindPowerCompensate;
        float behind = DisDifference;
        float share = MathEx.InverseLerp(config.MinPursuitDis, config.MaxPursuitDis, behind);
        float power = MathEx.Lerp(config.MinPursuitAdditionalPower, config.MaxPursuitAdditionalPower, share);
        PursuitAdditionalPower = behind <= 0 ? 0 : power * (IsAI ? config.AIPowerMultiplier : 1);
    }

    private void CurrentMotorTorqueModifier(ref float torque)
    {
        if (IsInPKGetter is { } isInDuel && isInDuel())
        {
            torque *= 1 + PursuitAdditionalPower;
        }
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>Metres.</summary>
        public float MinPursuitDis = 10;

        public float MaxPursuitDis = 1000;

        /// <summary>Share of the torque at the shorter distance.</summary>
        public float MinPursuitAdditionalPower = 0.5f;

        public float MaxPursuitAdditionalPower = 10;
        public float AIPowerMultiplier = 1;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
