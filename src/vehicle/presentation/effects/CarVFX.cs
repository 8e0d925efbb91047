using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>All effects of a car that wears a view: beside what its wheels raise, exhaust, backfire, smoke from the engine, wind and nitro.</summary>
public partial class CarVFX : VehicleVFX
{
    /// <summary>Share of the throttle from which the exhaust is seen.</summary>
    private const float LeastLoad = 0.1f;

    public List<ParticleEmitter> ExhaustParticles = [];
    public List<ParticleEmitter> BackFireParticles = [];
    public List<ParticleEmitter> BoostParticles = [];

    // Smoke of an engine that has at most three quarters, half and a quarter of its health.
    public ParticleEmitter? EngineHealth75Particles;
    public ParticleEmitter? EngineHealth50Particles;
    public ParticleEmitter? EngineHealth25Particles;

    public SceneObject? WindTrailGO;
    public WindTrail windTrail = new();

    public ICar? Car { get; private set; }

    public override void Initialize(ICar? vehicle)
    {
        if (Vehicle is not null)
        {
            return;
        }

        base.Initialize(vehicle);
        Car = Vehicle;
        if (Car is not { } car)
        {
            return;
        }

        ShowSmoke(1);
        if (car.EngineDamageableObject is { } engine && engine)
        {
            engine.OnChangeHealthAction += OnChangeHealthEngine;
        }

        car.BackFireAction += OnBackFire;
        car.OnStartEngineAction += OnStartEngine;
    }

    public override void UnInitialize()
    {
        StopN2O();
        if (Car is { } car)
        {
            ShowSmoke(1);
            if (car.EngineDamageableObject is { } engine && engine)
            {
                engine.OnChangeHealthAction -= OnChangeHealthEngine;
            }

            car.BackFireAction -= OnBackFire;
            car.OnStartEngineAction -= OnStartEngine;
            Car = null;
        }

        ForgetSight();
        base.UnInitialize();
    }

    protected override void OnCreated()
    {
        if (WindTrailGO)
        {
            windTrail.Initialize(this, WindTrailGO);
        }

        N2OAwake();
    }

    protected override void OnDestroyed()
    {
        ForgetSight();
        base.OnDestroyed();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (Car is not { } car || !car.IsAlive() || Disabled)
        {
            return;
        }

        if (car.IsPlayerVehicle)
        {
            ParticleEmitter.KeepInSight = Transform;
        }

        if (car.VehicleIsVisible)
        {
            Puff(ExhaustParticles, car.EngineLoad >= LeastLoad);
            Puff(BoostParticles, car.InBoost && car.CurrentAcceleration > 0);
        }

        windTrail.Update(car.SpeedInHour, car.VelocityAngle, car.InRGear());
    }

    private void ForgetSight()
    {
        if (ReferenceEquals(ParticleEmitter.KeepInSight, Transform))
        {
            ParticleEmitter.KeepInSight = null;
        }
    }

    private static void Puff(List<ParticleEmitter> particles, bool isOn)
    {
        if (isOn)
        {
            foreach (ParticleEmitter effect in particles)
            {
                effect.Emit(1);
            }
        }
    }

    private static void Switch(ParticleEmitter? effect, bool isOn)
    {
        if (effect)
        {
            effect.SceneObject.SetActive(isOn);
        }
    }

    private void OnChangeHealthEngine(float changeValue) => ShowSmoke(Car?.EngineDamageableObject?.HealthPercent ?? 1);

    private void ShowSmoke(float health)
    {
        Switch(EngineHealth75Particles, health is > 0.5f and <= 0.75f);
        Switch(EngineHealth50Particles, health <= 0.5f);
        Switch(EngineHealth25Particles, health <= 0.25f);
    }

    private void OnBackFire()
    {
        foreach (ParticleEmitter effect in BackFireParticles)
        {
            if (effect)
            {
                PlayParticleSystem(effect);
            }
        }
    }

    /// <summary>From its start, also while it still plays.</summary>
    private static void PlayParticleSystem(ParticleEmitter effect)
    {
        effect.SceneObject.SetActive(false);
        effect.SceneObject.SetActive(true);
    }

    private void OnStartEngine(float startEngineDelay)
    {
        if (ExhaustParticles.Count > 0)
        {
            Cough(startEngineDelay / 2).Forget();
        }
    }

    /// <summary>The engine catches in the second half of its start.</summary>
    private async GameTask Cough(float seconds)
    {
        await GameTask.Delay(seconds, DestroyToken);
        for (float left = seconds; left > 0; left -= Clock.DeltaTime)
        {
            Puff(ExhaustParticles, true);
            await GameTask.NextFrame(DestroyToken);
        }
    }
}
