using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Water. Cars wade through it, and those that sink are put back to where they last stood well.</summary>
public sealed class WaterResetField : SelfCarGameTrigger
{
    /// <summary>Metres below the surface.</summary>
    private const float Drowned = 0.5f;

    /// <summary>Degrees.</summary>
    private const float LeastTilt = 15;

    /// <summary>Metres from the ground to the hull of the highest car at most.</summary>
    private const float Clearance = 1.5f;

    private readonly HashSet<ICar> _checkCars = [];
    private readonly Dictionary<ICar, Vector3> _lastPositions = [];
    private float _top;
    private float _resetY;

    protected override void OnStarted()
    {
        BoxCollider box = GetComponent<BoxCollider>()!;
        _top = Transform.Position.Y + box.Centre.Y + (Transform.LossyScale.Y * box.Size.Y / 2);
        _resetY = _top - Drowned;

        // Wheels are in the water long before the hull is.
        box.Size += new Vector3(0, 2 * Clearance, 0);
    }

    protected override ICar? GetFromCollider(Collider collider) => HullOf(collider) is { } car && (car is AICarController || car.IsSelfCar()) ? car : null;

    protected override void OnGameTriggerEnter(ICar car)
    {
        _checkCars.Add(car);
        FloodBody(car, _top);
    }

    protected override void OnGameTriggerExit(ICar car)
    {
        if (_checkCars.Remove(car))
        {
            FloodBody(car, 0);
            foreach (IWheel wheel in car.IWheels)
            {
                Flood(wheel, false);
            }
        }
    }

    protected override void OnFixedUpdate()
    {
        foreach (ICar car in _checkCars)
        {
            if (!CarUtil.IsAlive(car))
            {
                continue;
            }

            if (IsCarDrown(GetCarCenter(car)))
            {
                Rescue(car);
            }

            for (int i = 0; i < car.IWheels.Count; i++)
            {
                IWheel wheel = car.IWheels[i];
                Flood(wheel, wheel.WheelTransform.Position.Y - wheel.Radius <= _top);
            }
        }
    }

    protected override void OnDestroyed()
    {
        _checkCars.Clear();
        _lastPositions.Clear();
    }

    /// <summary>Tells the tyres how high the water stands: it takes their grip and slows them.</summary>
    private void Flood(IWheel wheel, bool isWet)
    {
        wheel.InWater = isWet;
        if (wheel is Wheel physical)
        {
            physical.waterHeight = isWet ? _top : 0;
        }
    }

    private static void FloodBody(ICar car, float height)
    {
        if (CarUtil.IsAlive(car) && car.CarObject.GetComponentInChildren<AdaptOfDiffSurface>() is { } body)
        {
            body.waterHeight = height;
        }
    }

    private static Vector3 GetCarCenter(ICar car) => car.RB.Position + (Vector3.Transform(Vector3.UnitY, car.RB.Rotation) * car.LocalBounds.Extents.Y);

    private bool IsCarDrown(Vector3 centre) => centre.Y <= _resetY;

    private void Rescue(ICar car)
    {
        if (car is AICarController { IsLocalControl: true } computer)
        {
            // The others have no hurry.
            if (computer.CarRewind?.isRewinding == false && GamePlay.PlayManager.Ins?.view.GetPlayerView(computer.Uid())?.Data().InAnyPK() == true)
            {
                computer.AIControl?.RewindCar(state => RewindCondition(car, state.Position, state.Rotation));
            }
        }
        else if (car is CarController own && own.IsSelfCar() && CarManager.Instance?.CarRewind is { isRewinding: false })
        {
            CarManager.Instance.RewindCarToPreviousState(state => RewindCondition(car, state.position, state.rotation));
        }
    }

    /// <summary>Upright, and not where it was put the last time: that may be in the water again.</summary>
    private bool RewindCondition(ICar car, Vector3 place, Quaternion turn)
    {
        if (Vectors.Angle(Vector3.Transform(Vector3.UnitY, turn), Vector3.UnitY) >= LeastTilt
            || place.Y < _top - Drowned
            || (_lastPositions.TryGetValue(car, out Vector3 last) && Vector3.DistanceSquared(place, last) <= 1))
        {
            return false;
        }

        _lastPositions[car] = place;
        return true;
    }
}
