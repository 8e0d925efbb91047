using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes somebody else's car solid just before the local player's touches it, so that both feel the hit.</summary>
public sealed class CarSimulatorPhysicalTrigger : Component
{
    /// <summary>Metres that the trigger is larger than the car, all in all.</summary>
    private static readonly Vector3 s_margin = new(1.5f, 1.5f, 2.5f);

    public CarSimulator? carSimulator;

    private BoxCollider? _box;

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
