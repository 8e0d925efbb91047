using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <content>Hits, and what the body scrapes along.</content>
public partial class VehicleSFX
{
    /// <summary>Seconds between two hits that are heard.</summary>
    public float MinTimeBetweenCollisions = 0.1f;

    /// <summary>m/s at which a hit is as loud as it gets, where its sound says nothing else.</summary>
    public float DefaultMagnitudeDivider = 20;

    public string? DefaultCollisionEventRef;
    public List<ColissionEvent> CollisionEvents = [];

    /// <summary>Where scraping is heard. Its event needs the parameters "Speed" and "Time".</summary>
    public AudioEmitter? FrictionEffectEmotterRef;

    /// <summary>Seconds without a touch after which scraping ends.</summary>
    public float PlayFrictionTime = 0.5f;

    public string? DefaultFrictionEventRef;
    public List<ColissionEvent> FrictionEvents = [];

    private readonly Dictionary<string, FrictionSoundData> FrictionSounds = [];
    private double LastCollisionTime = double.MinValue;

    public void PlayCollisionSound(VehicleController vehicle, Contact collision)
    {
        if (vehicle.VehicleIsVisible && collision.PointCount > 0 && IsTimeForHit())
        {
            float strength = collision.OtherBody ? Vector3.Distance(vehicle.RB.Velocity, collision.OtherBody.Velocity) : collision.RelativeVelocity.Length();
            PlayHit(TagOf(collision.OtherCollider), strength, collision.GetPoint(0).Point);
        }
    }

    /// <summary>Bushes and the like stop no car, but they are heard.</summary>
    public void PlayCollisionSound(VehicleController vehicle, Collider collider)
    {
        if (vehicle.VehicleIsVisible && collider && TagOf(collider) is not AudioTag.None and var tag && IsTimeForHit())
        {
            PlayHit(tag, vehicle.RB.Velocity.Length(), collider.Transform.Position);
        }
    }

    public void PlayCollisionStayAction(VehicleController vehicle, Contact collision)
    {
        if (!FrictionEffectEmotterRef || !VehicleVFX.IsScraping(vehicle, collision))
        {
            return;
        }

        string? sound = EventForFriction(TagOf(collision.OtherCollider), collision.RelativeVelocity.Length());
        if (sound is null)
        {
            return;
        }

        if (!FrictionSounds.TryGetValue(sound, out FrictionSoundData? friction))
        {
            AudioEmitter emitter = FrictionEffectEmotterRef.SceneObject.AddComponent<AudioEmitter>();
            emitter.Event = sound;
            FrictionSounds[sound] = friction = new FrictionSoundData(emitter);
        }

        if (!friction.Emitter.IsPlaying || friction.Emitter.State == SoundState.Stopping)
        {
            friction.Emitter.Play();
        }

        friction.LastFrictionTime = Clock.Time;
    }

    private static AudioTag TagOf(Collider collider) => collider.SceneObject.GetComponentInParent<AudioTagComponent>()?.AudioTag ?? AudioTag.None;

    private bool IsTimeForHit()
    {
        if (Clock.Time - LastCollisionTime < MinTimeBetweenCollisions)
        {
            return false;
        }

        LastCollisionTime = Clock.Time;
        return true;
    }

    private void PlayHit(AudioTag tag, float strength, Vector3 point)
    {
        const float largestDivider = 40;
        (string? sound, float divider) = (DefaultCollisionEventRef, DefaultMagnitudeDivider);
        foreach (ColissionEvent entry in CollisionEvents)
        {
            if (entry.Covers(tag, strength))
            {
                (sound, divider) = (entry.EventRef, float.IsInfinity(entry.End) ? DefaultMagnitudeDivider : entry.End);
                break;
            }
        }

        float volume = Math.Clamp(strength / Math.Clamp(divider, 0.1f, largestDivider), 0, 1);
        AudioEventExtensions.PlayOneShot(sound, volume, point, Vehicle!.RB.Velocity);
    }

    private string? EventForFriction(AudioTag tag, float magnitude)
    {
        foreach (ColissionEvent entry in FrictionEvents)
        {
            if (entry.Covers(tag, magnitude))
            {
                return entry.EventRef;
            }
        }

        return DefaultFrictionEventRef;
    }

    private void UpdateFrictions()
    {
        foreach (FrictionSoundData friction in FrictionSounds.Values)
        {
            if (!friction.Emitter.IsPlaying)
            {
                continue;
            }

            float since = (float)(Clock.Time - friction.LastFrictionTime);
            bool isOver = since > PlayFrictionTime;
            friction.Emitter.SetParameter("Speed", isOver ? 0 : Vehicle!.CurrentSpeed);
            friction.Emitter.SetParameter("Time", MathF.Min(since, PlayFrictionTime));
            if (isOver && friction.Emitter.State != SoundState.Stopping)
            {
                friction.Emitter.Stop();
            }
        }
    }

    private void StopFrictions()
    {
        foreach (FrictionSoundData friction in FrictionSounds.Values)
        {
            friction.Emitter.Stop();
        }
    }

    private void ListenToContacts(VehicleController car, bool isOn)
    {
        if (isOn)
        {
            car.CollisionAction += PlayCollisionSound;
            car.TriggerAction += PlayCollisionSound;
            car.CollisionStayAction += PlayCollisionStayAction;
        }
        else
        {
            car.CollisionAction -= PlayCollisionSound;
            car.TriggerAction -= PlayCollisionSound;
            car.CollisionStayAction -= PlayCollisionStayAction;
        }
    }

    private sealed class FrictionSoundData(AudioEmitter emitter)
    {
        public AudioEmitter Emitter => emitter;

        public double LastFrictionTime { get; set; }
    }
}
