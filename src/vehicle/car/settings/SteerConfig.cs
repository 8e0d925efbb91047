using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>How the front wheels answer the driver, and all that helps him.</summary>
[ContentRecord]
public sealed class SteerConfig
{
    /// <summary>Degrees.</summary>
    public float MaxSteerAngle = 25;

    public bool EnableSteerLimit = true;

    /// <summary>Share of the lock over m/s: keeps the tyres just below their best grip.</summary>
    public Curve SteerLimitCurve = new();

    /// <summary>Degrees a second while the wheels turn toward where the car goes, over the degrees between the two.</summary>
    public Curve SteerChangeSpeedToVelocity = new();

    /// <summary>The same away from it.</summary>
    public Curve SteerChangeSpeedFromVelocity = new();

    /// <summary>Degrees of slide beyond which nothing helps any more.</summary>
    public float MaxVelocityAngleForHelp = 120;

    /// <summary>m/s.</summary>
    public float MinSpeedForHelp = 1.5f;

    /// <summary>How far the front wheels follow a slide by themselves, 0 to 1.</summary>
    public float HelpDriftIntensity = 0.8f;

    /// <summary>rad/s² over rad/s: left of 0 with the hand brake pulled, right of it while tyres burn at a standstill.</summary>
    public Curve HandBrakeAngularHelpCurve = new();

    public Curve DriftResistanceCurve = new();

    /// <summary>m/s from which on the two above help fully.</summary>
    public float MaxSpeedForMaxAngularHelp = 20;

    /// <summary>Degrees of slide at which the car turns in no further; 0 for never.</summary>
    public float DriftLimitAngle;

    /// <summary>0 to 1.</summary>
    public float ABS;

    /// <summary>0 to 1.</summary>
    public float TCS;

    /// <summary>0 for the drift help, else the strength of the arcade helps in its place.</summary>
    public float ArcadeMode;

    /// <summary>m/s.</summary>
    public float ArcadeMinSpeed = 6;

    public bool EnableArcadeModeSteerAssist = true;

    /// <summary>Over the speed as a share of 150 km/h.</summary>
    public Curve artificialSteerStrengthCurve = new();

    public bool EnableArcadeModeDriftAssist = true;
    public float driftAssistStrength = 1;

    /// <summary>Degrees.</summary>
    public float targetDriftAngle = 45;

    /// <summary>Degrees that full steering adds to it.</summary>
    public float steerAngleContribution = 10;

    /// <summary>Newtons for each degree that is missing.</summary>
    public float maxDriftAssistForce = 800;

    public void Copy(SteerConfig c) => ConfigCopy.Into(this, c);
}
