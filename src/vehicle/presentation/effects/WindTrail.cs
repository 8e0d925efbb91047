using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Streaks of air along a fast car. Pairs are the values at both ends of the range of speed, or of angle.</summary>
[ContentRecord]
public sealed class WindTrail
{
    /// <summary>km/h.</summary>
    public Vector2 RangeSpeed = new(80, 160);

    /// <summary>Seconds.</summary>
    public Vector2 RemapLifetime = new(0.5f, 0.2f);

    /// <summary>m/s; negative blows towards the tail.</summary>
    public Vector2 RemapParticleSpeed = new(-30, -40);

    /// <summary>Particles a metre.</summary>
    public Vector2 RemapRateOverDistance = new(0, 6);

    /// <summary>Degrees between nose and way.</summary>
    public Vector2 RangeSpeedAngle = new(0, 90);

    public Vector2 RemapParticleSpeedMultiplier = new(1, 2);

    private ParticleEmitter[] particles = [];
    private VehicleVFX? _carVFX;
    private bool disabled;

    public void Initialize(VehicleVFX carVFX, SceneObject holder)
    {
        _carVFX = carVFX;
        particles = holder.GetComponentsInChildren<ParticleEmitter>(includeInactive: true);
        Update(0, 0, false);
    }

    public void SetDefault()
    {
        RangeSpeed = new Vector2(120, 300);
        RemapLifetime = new Vector2(0.1f, 0.13f);
        RemapParticleSpeed = new Vector2(-30, -30);
        RemapRateOverDistance = Vector2.One;
        RangeSpeedAngle = new Vector2(0, 90);
        RemapParticleSpeedMultiplier = Vector2.One;
    }

    public void Update(float speedInHour, float velocityAngle, bool inRGear)
    {
        if (_carVFX is null)
        {
            return;
        }

        if (_carVFX.Disabled)
        {
            if (!disabled)
            {
                Set(0, 0, 0);
                disabled = true;
            }

            return;
        }

        disabled = false;
        float fast = MathEx.InverseLerp(RangeSpeed.X, RangeSpeed.Y, speedInHour);
        float aside = MathEx.InverseLerp(RangeSpeedAngle.X, RangeSpeedAngle.Y, MathF.Abs(velocityAngle));
        float speed = At(RemapParticleSpeed, fast) * At(RemapParticleSpeedMultiplier, aside);
        Set(At(RemapLifetime, fast), inRGear ? -speed : speed, At(RemapRateOverDistance, fast));
    }

    private static float At(Vector2 range, float part) => MathEx.Lerp(range.X, range.Y, part);

    private void Set(float lifetime, float speed, float rate)
    {
        foreach (ParticleEmitter trail in particles)
        {
            trail.Lifetime = lifetime;
            trail.Speed = speed;
            trail.RateOverDistance = rate;
        }
    }
}
