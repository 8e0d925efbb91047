using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>A trigger in the world that hurls cars along its right axis.</summary>
public sealed class JumpStandData : Component
{
    /// <summary>m/s² over the share of the top speed.</summary>
    public Curve? AcceMaxCurve;

    /// <summary>Seconds.</summary>
    public float N2Time;

    /// <summary>m/s along the axis.</summary>
    public float SpeedMax;

    public float CurveMultiply = 1;

    /// <summary>km/h that a car must bring along.</summary>
    public float EffectiveHorSpeedThresholdKmh = 15;

    /// <summary>m/s.</summary>
    public float EffectiveHorSpeedThreshold => EffectiveHorSpeedThresholdKmh / CarMotion.KPHMult;
}
