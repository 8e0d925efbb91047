using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <summary>What one hears of a car with physics beside its engine: tyres, springs, hits, scraping and glass.</summary>
public partial class VehicleSFX : Component
{
    private const double ShardsPauseSeconds = 0.5;

    /// <summary>Needs the parameter "SuspensionForce".</summary>
    public AudioEmitter? SuspensionEmitter;

    /// <summary>Where the tyres are heard; each ground gets an emitter beside it.</summary>
    public AudioEmitter? WheelsEffectEmitterRef;

    public List<GroundSound> GroundSounds = [];
    public string? EasyShardsEvent;
    public string? MediumShardsEvent;
    public string? HardShardsEvent;

    private readonly Dictionary<GroundType, WheelSoundPlayer> _wheelSounds = [];

    /// <summary>How hard the spring was last heard to be hit.</summary>
    private float _blow;

    private readonly double[] _lastShards = [double.MinValue, double.MinValue, double.MinValue, double.MinValue];

    public enum GlassShardsType
    {
        None,
        Easy,
        Medium,
        Hard,
    }

    public VehicleController? Vehicle { get; private set; }

    /// <summary>Runs in every frame while the component is on.</summary>
    public event Action? UpdateAction;

    public virtual void Initialize(VehicleController? vehicle)
    {
        Vehicle = vehicle ? vehicle : null;
        if (Vehicle is not { } car)
        {
            Log.Warning($"[{Name}] VehicleSFX without VehicleController in parent", this);
            Enabled = false;
            return;
        }

        Enabled = true;
        car.VehicleSFX = this;
        ListenToContacts(car, false);
        ListenToContacts(car, true);
        UpdateAction -= UpdateWheels;
        UpdateAction -= UpdateFrictions;
        UpdateAction += UpdateWheels;
        UpdateAction += UpdateFrictions;
    }

    public virtual void UnInitialize()
    {
        if (Vehicle is { } car && car)
        {
            ListenToContacts(car, false);
            car.VehicleSFX = null;
        }

        UpdateAction -= UpdateWheels;
        UpdateAction -= UpdateFrictions;
        StopRolling();
        StopFrictions();
        Vehicle = null;
        Enabled = false;
    }

    /// <summary>False when this ground has no sound.</summary>
    public bool QueryGroundSoundConfig(out GroundSound? config, GroundType groundType)
    {
        foreach (GroundSound sound in GroundSounds)
        {
            if (sound.GroundType == groundType || Array.IndexOf(sound.AlsoFor, groundType) >= 0)
            {
                config = sound;
                return true;
            }
        }

        config = null;
        return false;
    }

    public AudioEmitter CreateWheelsEffectEmitter(GroundSound config, Transform parent)
    {
        AudioEmitter emitter = parent.SceneObject.AddComponent<AudioEmitter>();
        emitter.Event = config.GroundEvent ?? GroundSounds[0].GroundEvent;
        return emitter;
    }

    /// <summary>One wheel rolls on this ground. The last one decides how much slipping is heard.</summary>
    public void UpdateWheelSound(GroundType groundType, float slipNormalized, Transform attach)
    {
        if (!_wheelSounds.TryGetValue(groundType, out WheelSoundPlayer? player))
        {
            if (!QueryGroundSoundConfig(out GroundSound? config, groundType))
            {
                return;
            }

            _wheelSounds[groundType] = player = new WheelSoundPlayer(CreateWheelsEffectEmitter(config!, attach));
        }

        player.Slip = slipNormalized;
        player.WheelsCount++;
        player.speed = Vehicle!.CurrentSpeed;
    }

    /// <summary>However many windows break at once, each kind is heard once.</summary>
    public void PlayGlassShards(GlassShardsType shardsType, Vector3 position)
    {
        string? sound = shardsType switch
        {
            GlassShardsType.Easy => EasyShardsEvent,
            GlassShardsType.Medium => MediumShardsEvent,
            GlassShardsType.Hard => HardShardsEvent,
            _ => null,
        };
        if (sound is not null && Clock.RealTime - _lastShards[(int)shardsType] > ShardsPauseSeconds)
        {
            _lastShards[(int)shardsType] = Clock.RealTime;
            Sounds.PlayAt(sound, position);
        }
    }

    protected override void OnStarted()
    {
        if (WheelsEffectEmitterRef)
        {
            WheelsEffectEmitterRef.Enabled = false;
        }

        if (Vehicle is null && SceneObject.GetComponentInParent<VehicleController>() is { } car)
        {
            Initialize(car);
        }
    }

    protected override void OnFrame() => UpdateAction?.Invoke();

    protected override void OnPhysicsStep()
    {
        if (Vehicle is not { } car || !car || !SuspensionEmitter)
        {
            return;
        }

        Wheel? hardest = null;
        foreach (Wheel wheel in car.Wheels)
        {
            hardest = hardest is null || wheel.SuspensionPosDiff > hardest.SuspensionPosDiff ? wheel : hardest;
        }

        // Metres in a step, made audible: a spring that gives four centimetres at once is heard.
        const float leastForce = 0.4f;
        float force = hardest is null ? 0 : hardest.SuspensionPosDiff * hardest.TyreCollider.SuspensionDistance * 10;

        // It is at rest again long before the thump has rung out, so that keeps the force it began with. A clearly harder blow strikes anew.
        const float harder = 1.3f;
        if (force > leastForce && (!SuspensionEmitter.IsPlaying || force > _blow * harder))
        {
            _blow = force;
            SuspensionEmitter.SetParameter("SuspensionForce", force);
            SuspensionEmitter.Play();
        }
    }

    protected override void OnDisabled()
    {
        StopRolling();
        StopFrictions();
    }

    private void UpdateWheels()
    {
        if (!WheelsEffectEmitterRef || Vehicle is not { } car || !car)
        {
            return;
        }

        foreach (Wheel wheel in car.Wheels)
        {
            if (!wheel.IsDead && wheel.IsGrounded)
            {
                UpdateWheelSound(wheel.CurrentGroundConfig.GroundType, wheel.SlipNormalized, WheelsEffectEmitterRef.Transform);
            }
        }

        foreach (WheelSoundPlayer player in _wheelSounds.Values)
        {
            player.Apply();
            player.Reset();
        }
    }

    private void StopRolling()
    {
        foreach (WheelSoundPlayer player in _wheelSounds.Values)
        {
            player.Emitter.Stop();
        }
    }
}
