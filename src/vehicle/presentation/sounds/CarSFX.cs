using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <summary>All sounds of a car that this game drives: its engine, turbo and the wind beside what every car with physics has.</summary>
public class CarSFX : VehicleSFX
{
    private const int StartSound = 1;
    private const int StopSound = 2;

    public AudioEmitter? EngineEmitter;

    /// <summary>Heard in the player's own car only. Needs the parameter "Speed", in m/s.</summary>
    public AudioEmitter? SpeedWindEmitter;

    public float MinTimeBetweenBlowOffSounds = 1;
    public List<PARAMETER_KeyValue> SoundParameterMapping = [new() { Key = PARAMETER_Key.RPM, Name = "RPM" }];

    private SoundParameter RPMID;
    private double LastBlowOffTime = double.MinValue;

    /// <summary>The developers' switch for all engines.</summary>
    public static bool enableEngineSound { get; set; } = true;

    public CarController? Car { get; private set; }

    public override void Initialize(VehicleController? vehicle)
    {
        base.Initialize(vehicle);
        Car = vehicle as CarController;
        if (Car is not { } car)
        {
            Log.Error($"[{Name}] CarSFX without CarController in parent", this);
            Enabled = false;
            return;
        }

        if (EngineEmitter)
        {
            GetParameterDescription(PARAMETER_Key.RPM, EngineEmitter, out RPMID);
            EngineEmitter.SetParameter(RPMID, car.MinRPM);
            EngineEmitter.SetParameter("Load", 1);
        }

        ListenToEngine(car, false);
        ListenToEngine(car, true);
    }

    public override void UnInitialize()
    {
        if (Car is { } car)
        {
            ListenToEngine(car, false);
        }

        SpeedWindEmitter.OrNone()?.Stop();
        EngineEmitter.OrNone()?.Stop();
        Car = null;
        base.UnInitialize();
    }

    /// <summary>Under the name that this engine's sound has for it; one that does not exist when there is none.</summary>
    public void GetParameterDescription(PARAMETER_Key key, AudioEmitter emitter, out SoundParameter description)
    {
        string name = key.ToString();
        foreach (PARAMETER_KeyValue pair in SoundParameterMapping)
        {
            if (pair.Key == key)
            {
                name = pair.Name;
                break;
            }
        }

        description = emitter.Description?.FindParameter(name) ?? default;
    }

    protected override void OnEnabled()
    {
        if (enableEngineSound && Car is not null)
        {
            EngineEmitter.OrNone()?.Play();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EngineEmitter.OrNone()?.Stop();
        SpeedWindEmitter.OrNone()?.Stop();
    }

    private static void Keep(AudioEmitter emitter, bool isOn)
    {
        bool isPlaying = emitter.State is not (SoundState.Stopped or SoundState.Stopping);
        if (isOn && !isPlaying)
        {
            emitter.Play();
        }
        else if (!isOn && isPlaying)
        {
            emitter.Stop();
        }
    }

    private void ListenToEngine(CarController car, bool isOn)
    {
        UpdateAction -= UpdateEngine;
        UpdateAction -= UpdateWindEffect;
        car.BackFireAction -= OnBackFire;
        car.OnStartEngineAction -= StartEngine;
        car.OnStopEngineAction -= StopEngine;
        if (isOn)
        {
            UpdateAction += UpdateEngine;
            UpdateAction += UpdateWindEffect;
            car.BackFireAction += OnBackFire;
            car.OnStartEngineAction += StartEngine;
            car.OnStopEngineAction += StopEngine;
        }
    }

    private void UpdateEngine()
    {
        if (!EngineEmitter || Car is not { } car || !car)
        {
            return;
        }

        Keep(EngineEmitter, enableEngineSound);
        EngineEmitter.SetParameter(RPMID, car.EngineRPM);
        EngineEmitter.SetParameter("Load", PullOf(car));
        if (car.Engine.EnableBoost)
        {
            EngineEmitter.SetParameter("Boost", car.InBoost ? 1 : 0);
        }

        if (car.Engine.EnableTurbo)
        {
            UpdateTurbo(car, EngineEmitter);
        }
    }

    /// <summary>How hard the engine works, as it is heard: 1 pulls with all it has, -1 is pushed by the car.</summary>
    /// <remarks>The car's own figure follows the change of the revolutions, which is slow in high gears, also with the pedal on the floor.</remarks>
    private static float PullOf(CarController car)
    {
        const float lifted = 0.15f;
        const float engineBrake = 0.6f;
        if (car.CurrentAcceleration > lifted)
        {
            return car.InChangeGear ? lifted : MathF.Min(car.CurrentAcceleration, 1);
        }

        bool isPushed = car.VehicleIsGrounded && !car.InNGear() && !car.InChangeGear;
        return isPushed ? -engineBrake * ((car.EngineRPM - 1500) / 3000).Clamp() : 0;
    }

    /// <summary>Pressure that the engine no longer takes hisses out.</summary>
    private void UpdateTurbo(CarController car, AudioEmitter engine)
    {
        const float least = 0.2f;

        // A full hiss at each change of gears would soon tire.
        const float shareInChange = 0.65f;
        engine.SetParameter("Turbo", car.CurrentTurbo);
        if (car.CurrentTurbo > least && (car.CurrentAcceleration < least || car.InChangeGear) && Clock.RealTime - LastBlowOffTime > MinTimeBetweenBlowOffSounds)
        {
            LastBlowOffTime = Clock.RealTime;
            engine.SetParameter("TurboBlowOff", 0);
            engine.SetParameter("TurboBlowOff", car.CurrentTurbo * (car.InChangeGear ? shareInChange : 1));
        }
    }

    private void UpdateWindEffect()
    {
        if (SpeedWindEmitter && Car is { } car && car)
        {
            Keep(SpeedWindEmitter, car.IsPlayerVehicle);
            SpeedWindEmitter.SetParameter("Speed", car.CurrentSpeed);
        }
    }

    private void StartEngine(float startDelay) => EngineEmitter.OrNone()?.SetParameter("AdditionalSounds", StartSound);

    private void StopEngine() => EngineEmitter.OrNone()?.SetParameter("AdditionalSounds", StopSound);

    private void OnBackFire()
    {
        // Three bangs that differ; back at 0 the next one is heard again.
        EngineEmitter.OrNone()?.SetParameter("AdditionalSounds", RandomSource.Shared.Range(3, 6));
        EngineEmitter.OrNone()?.SetParameter("AdditionalSounds", 0);
    }
}
