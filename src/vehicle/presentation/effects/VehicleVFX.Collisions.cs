using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <content>Sparks and splinters where the body hits or scrapes.</content>
public partial class VehicleVFX
{
    /// <summary>Seconds between two effects at least.</summary>
    public float MinTimeBetweenCollisions = 0.1f;

    /// <summary>For what no entry of the list covers.</summary>
    public ParticleEmitter? DefaultCollisionParticles;

    public List<CollissionParticles> CollisionParticlesList = [];

    private double LastCollisionTime = double.MinValue;

    public void PlayCollisionParticles(VehicleController vehicle, Contact collision)
    {
        if (collision.PointCount == 0 || !vehicle.VehicleIsVisible || Disabled || Clock.Time - LastCollisionTime < MinTimeBetweenCollisions)
        {
            return;
        }

        LastCollisionTime = Clock.Time;
        Vector3 speed = collision.RelativeVelocity;
        float strength = speed.Length() * MathF.Abs(Vector3.Dot(Vectors.Normalise(speed), collision.GetPoint(0).Normal));
        if (GetParticlesForCollision(collision.OtherLayer, strength) is not { } effect || !effect)
        {
            return;
        }

        for (int i = 0; i < collision.PointCount; i++)
        {
            effect.Transform.Position = collision.GetPoint(i).Point;
            effect.Play();
        }
    }

    public void CollisionStay(VehicleController vehicle, Contact collision)
    {
        if (IsScraping(vehicle, collision))
        {
            PlayCollisionParticles(vehicle, collision);
        }
    }

    /// <summary>Cars that drive along side by side scrape only when one is clearly faster.</summary>
    internal static bool IsScraping(VehicleController vehicle, in Contact collision)
    {
        const float leastDifference = 5;
        return vehicle.CurrentSpeed >= LeastSpeed
            && (!collision.OtherBody || Vector3.DistanceSquared(vehicle.RB.Velocity, collision.OtherBody.Velocity) > leastDifference * leastDifference);
    }

    private ParticleEmitter? GetParticlesForCollision(int layer, float collisionMagnitude)
    {
        foreach (CollissionParticles entry in CollisionParticlesList)
        {
            if ((entry.CollisionLayer & (1 << layer)) != 0 && collisionMagnitude >= entry.MinMagnitudeCollision && collisionMagnitude < entry.MaxMagnitudeCollision)
            {
                return entry.Particles;
            }
        }

        return DefaultCollisionParticles;
    }

    private void ListenToContacts(VehicleController car, bool isOn)
    {
        if (isOn)
        {
            car.BeforeResetVehicleAction += ResetAllTrails;
            car.CollisionAction += PlayCollisionParticles;
            car.CollisionStayAction += CollisionStay;
        }
        else
        {
            car.BeforeResetVehicleAction -= ResetAllTrails;
            car.CollisionAction -= PlayCollisionParticles;
            car.CollisionStayAction -= CollisionStay;
        }
    }
}
