using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using EngineLayers = Tovan.Engine.Layers;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes somebody else's car solid just before the local player's touches it, so that both feel the hit.</summary>
public sealed class CarSimulatorPhysicalTrigger : Component
{
    /// <summary>Metres that the trigger is larger than the car, all in all.</summary>
    private static readonly Vector3 s_margin = new(1.5f, 1.5f, 2.5f);

    /// <summary>Metres between the middles of two cars that surely do not touch.</summary>
    private const float Clear = 6;

    private static readonly int s_cars = EngineLayers.Mask("CarBody");

    public CarSimulator? carSimulator;

    private BoxCollider? _box;
    private bool _isGhost;

    protected override void OnCreated()
    {
        _box = GetComponent<BoxCollider>()!;
        _box.IsTrigger = true;
        if (carSimulator)
        {
            carSimulator.OnColliderBoundsUpdate += OnColliderBoundsUpdate;
        }
    }

    protected override void OnDestroyed()
    {
        if (carSimulator)
        {
            carSimulator.OnColliderBoundsUpdate -= OnColliderBoundsUpdate;
        }
    }

    /// <summary>
    /// After a hit each player's game has its own idea of where both cars are. Where the ideas meet again the cars pass through
    /// each other: one of them would be pushed about by a car that is not there for the other player.
    /// </summary>
    protected override void OnPhysicsStep()
    {
        if (carSimulator is not { } car || !car.RB)
        {
            return;
        }

        bool isGhost = car.IsLedBack || (_isGhost && PlayManager.OwnCar is { } own && Vector3.DistanceSquared(own.RB.Position, car.RB.Position) < Clear * Clear);
        if (isGhost != _isGhost)
        {
            _isGhost = isGhost;
            car.RB.ExcludedLayers = isGhost ? s_cars : 0;
        }
    }

    protected override void OnTriggerEntered(Collider other)
    {
        if (carSimulator is { PhysicEnable: true } car && PlayManager.OwnCar is { } own && other.AttachedBody == own.RB)
        {
            car.SetRBPhysical();
        }
    }

    private void OnColliderBoundsUpdate(Bounds bounds)
    {
        _box!.Size = (bounds.Extents * 2).FixZero() + s_margin;
        _box.Centre = bounds.Centre;
    }
}
