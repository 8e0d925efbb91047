/*
 * Counts how long the whole car stands within the lot's box and reports to the field once that
 * time suffices. Entering the trigger stores the car and the eight corners of its local bounds;
 * each physics step carries those corners into the world and then into the lot's own space.
 * Leaving forgets the car.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A place for one car. It is only there while it is lit.</summary>
public sealed class CarParkingLot : SelfCarGameTrigger
{
    private readonly Vector3[] checkPoints = new Vector3[8];
    private BoxCollider _collider = null!;
    private ICar? _car;
    private float _timer;

    [Transient]
    internal CarParkingField? Field { get; set; }

    protected override void OnCreated() => _collider = GetComponent<BoxCollider>()!;

    protected override void OnGameTriggerEnter(ICar car)
    {
        _car = car;
        UpdateCheckPoints(car.LocalBounds);
        _timer = 0;
    }

    protected override void OnGameTriggerExit(ICar car)
    {
        _car = null;
        _timer = 0;
    }

    protected override void OnFixedUpdate()
    {
        if (_car is not { } car)
        {
            return;
        }

        // One corner outside sets the time back to zero, so only an unbroken stay counts.
        _timer = IsInside(car.LogicTransform) ? _timer + Clock.FixedStep : 0;
        if (Field && _timer >= Field.CarParkSuccessTime)
        {
            // With the car forgotten, the next count needs a new entry into the trigger.
            _car = null;
            _timer = 0;
            Field.ParkSuccess(Transform);
        }
    }

    private void UpdateCheckPoints(Bounds bounds)
    {
        for (int i = 0; i < checkPoints.Length; i++)
        {
            // Lower four corners first, then the upper four: i = 2 gives (1, -1, 1), i = 7 gives
            // (-1, 1, 1).
            Vector3 corner = new(i % 4 is 1 or 2 ? 1 : -1, i < 4 ? -1 : 1, i % 4 > 1 ? 1 : -1);
            checkPoints[i] = bounds.Centre + (bounds.Extents * corner);
        }
    }

    /// <summary>As seen from above, with every corner.</summary>
    private bool IsInside(Transform car)
    {
        foreach (Vector3 corner in checkPoints)
        {
            if (!PointInOABB(car.Position + Vector3.Transform(corner, car.Rotation)))
            {
                return false;
            }
        }

        return true;
    }

    private bool PointInOABB(Vector3 point)
    {
        // In the lot's own space its rotation drops out, and half the size is the limit on either
        // side of the centre.
        Vector3 away = Vector3.Abs(Transform.InverseTransformPoint(point) - _collider.Centre);
        return away.X <= _collider.Size.X / 2 && away.Z <= _collider.Size.Z / 2;
    }
}
