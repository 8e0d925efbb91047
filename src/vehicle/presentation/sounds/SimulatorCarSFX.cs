using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <summary>The sounds of somebody else's car: an engine that follows its speed, and tyres as others report them now and then.</summary>
public sealed class SimulatorCarSFX : Component
{
    public const int DefaultRPM = 800;

    /// <summary>Seconds in which slip and speed of the tyres die away between two reports.</summary>
    private const float DecaySeconds = 3;

    private const float MostSlip = 2;

    /// <summary>Nobody reports how hard he steps on it. Whoever drives at 70 km/h and more pulls as far as most do; an engine that only turns is hardly heard beside others.</summary>
    private const float CruisingLoad = 0.6f;
    private const float CruisingSpeed = 20;

    public AudioEmitter? EngineEmitter;

    /// <summary>Revolutions a minute for each m/s.</summary>
    public float multiple = 300;

    private readonly Dictionary<GroundType, WheelSoundPlayer> _wheelSounds = [];
    private SoundParameter RPMDesc;
    private SoundParameter _load;
    private ICar? _car;
    private CarSFX? origin;

    /// <summary>Sounds like the model whose view the car wears.</summary>
    public void From(CarSFX carViewCarSfx)
    {
        origin = carViewCarSfx;
        if (EngineEmitter && carViewCarSfx.EngineEmitter)
        {
            EngineEmitter.Event = carViewCarSfx.EngineEmitter.Event;
            carViewCarSfx.GetParameterDescription(PARAMETER_Key.RPM, EngineEmitter, out RPMDesc);
            _load = EngineEmitter.Description?.FindParameter("Load") ?? default;
        }
    }

    public void Setup(ICar car) => _car = car;

    public void LookUpParameters(string name) => RPMDesc = EngineEmitter.OrNone()?.Description?.FindParameter(name) ?? default;

    /// <summary>One wheel rolls on this ground.</summary>
    public void UpdateWheel(GroundType groundType, float slip)
    {
        if (_car is not { } car || !origin)
        {
            return;
        }

        if (!_wheelSounds.TryGetValue(groundType, out WheelSoundPlayer? player))
        {
            if (!origin.QueryGroundSoundConfig(out GroundSound? config, groundType))
            {
                return;
            }

            _wheelSounds[groundType] = player = new WheelSoundPlayer(origin.CreateWheelsEffectEmitter(config!, Transform));
        }

        player.Slip = slip >= 0 ? MathF.Min(slip, MostSlip) : slip < 0 ? 0 : MostSlip;
        player.WheelsCount++;
        player.speed = car.CurrentSpeed;
    }

    public void PlayWheelSounds()
    {
        foreach (WheelSoundPlayer player in _wheelSounds.Values)
        {
            player.Apply();
        }
    }

    public void StopAll()
    {
        EngineEmitter.OrNone()?.Stop();
        foreach (WheelSoundPlayer player in _wheelSounds.Values)
        {
            player.Reset();
            player.Emitter.Stop();
        }
    }

    protected override void OnFrame()
    {
        if (_car is not { } car || !car.IsAlive())
        {
            return;
        }

        if (EngineEmitter && EngineEmitter.IsPlaying)
        {
            if (RPMDesc.Exists)
            {
                EngineEmitter.SetParameter(RPMDesc, Math.Clamp(car.CurrentSpeed * multiple, DefaultRPM, MathF.Max(DefaultRPM, RPMDesc.Maximum)));
                EngineEmitter.SetParameter(_load, CruisingLoad * MathF.Min(1, car.CurrentSpeed / CruisingSpeed));
            }
            else
            {
                EngineEmitter.Stop();
            }
        }

        float kept = 1 - (Clock.DeltaTime / DecaySeconds);
        foreach (WheelSoundPlayer player in _wheelSounds.Values)
        {
            player.Slip *= kept;
            player.speed *= kept;
            player.Apply();
        }
    }

    protected override void OnDisabled() => StopAll();
}
