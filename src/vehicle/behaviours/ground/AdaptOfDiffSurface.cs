using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Soft ground and water slow a car by how deep its wheels and its body lie in them. The children are the lowest points of the body.</summary>
[CallbackOrder(Step = StepOrder.SurfaceAdaptation)]
public sealed class AdaptOfDiffSurface : CarChildComponent
{
    /// <summary>m/s from which on soft ground holds a car back ever harder: it no longer skims over it.</summary>
    private const float FastOnSoft = 38;

    /// <summary>m/s beyond that which double the drag.</summary>
    private const float DoubledAfter = 13;

    /// <summary>World height of the water around the body; 0 for none.</summary>
    public float waterHeight;

    private CarController? _car;
    private CarMoveDownMesh? _moveDown;
    private LeapStabilizer? _leap;
    private Transform[]? _points;

    public Transform[] PointArray
    {
        get
        {
            if (_points is null)
            {
                _points = new Transform[Transform.ChildCount];
                for (int i = 0; i < _points.Length; i++)
                {
                    _points[i] = Transform.GetChild(i);
                }
            }

            return _points;
        }
    }

    /// <summary>Metres that the wheels lie in the ground; 0 or below.</summary>
    public float GetWheelFallInto => _leap is { IsLeaping: false } && _moveDown is { } down ? down.GetCarDown : 0;

    /// <summary>Metres that the body lies in the ground; 0 or below.</summary>
    public float GetCarBodyFallIntoGround
    {
        get
        {
            if (_moveDown is not { } down || PointArray.GetTranYLowest() is not { } lowest)
            {
                return 0;
            }

            Vector3 place = lowest.Position;
            bool isFound = PhysicsWorld.Raycast(place + new Vector3(0, 10, 0), -Vector3.UnitY, out RayHit hit, layerMask: GroundMotion.GroundMask);
            return isFound ? MathF.Min(place.Y + down.GetCarDown - hit.Point.Y, 0) : 0;
        }
    }

    /// <summary>Metres that the body lies in water; 0 or below.</summary>
    public float GetBodyFallIntoWater => waterHeight == 0 ? 0 : MathF.Min(GetWheelFallInto + PointArray.GetPosYLowest() - waterHeight, 0);

    public void Initialize()
    {
        _car = SceneObject.GetComponentInParent<CarController>(includeInactive: true);
        _moveDown = SceneObject.GetComponentInParent<CarMoveDownMesh>(includeInactive: true);
        _leap = SceneObject.GetComponentInParent<LeapStabilizer>(includeInactive: true);
        ChangeCar();
    }

    public void ClearPointArray() => _points = null;

    /// <summary>Puts the sample points where the model has them.</summary>
    public void ChangeCar()
    {
        List<Vector3> places = _car!.CarComponents.AdaptOfDiffSurface.pointPosArray;
        for (int i = 0; i < PointArray.Length; i++)
        {
            PointArray[i].LocalPosition = i < places.Count ? places[i] : default;
            PointArray[i].LocalRotation = Quaternion.Identity;
        }
    }

    /// <summary>Metres that a wheel lies in water; 0 or below.</summary>
    public float GetWheelFallIntoWater(int index)
    {
        Wheel wheel = _car!.Wheels[index];
        return wheel.waterHeight <= 0 ? 0 : -MathF.Max(wheel.waterHeight - wheel.GetPosY - GetWheelFallInto, 0);
    }

    /// <summary>Of the grounds under the wheels, the one that the body sinks into: firm ground under one wheel carries it.</summary>
    public CarDownParm GetWheelCarDown()
    {
        CarDownParm chosen = default;
        bool isFirst = true;
        foreach (Wheel wheel in _car!.Wheels)
        {
            CarDownParm other = wheel.CarDownParmData;
            chosen = isFirst || (!chosen.isOn && other.isOn) || other.H > chosen.H ? other : chosen;
            isFirst = false;
        }

        return chosen;
    }

    protected override void OnPhysicsStep()
    {
        if (_car is not { } car)
        {
            return;
        }

        float sunk = MathF.Abs(GetWheelFallInto);
        float traction = 1;
        float drag = 0;
        float haste = MathF.Max(0, car.CurrentSpeed - FastOnSoft) / DoubledAfter;
        for (int i = 0; i < car.Wheels.Count; i++)
        {
            Wheel wheel = car.Wheels[i];
            SurfaceParam ground = wheel.SurfaceParamData;
            float sink = (sunk / wheel.Diameter).Clamp();
            float wet = (MathF.Abs(GetWheelFallIntoWater(i)) / wheel.Diameter).Clamp();
            wheel.TyreCollider.WheelDampingRate = ground.DampingRate + (ground.DampingRateMult * sink) + (ground.WaterDampingRateMult * wet);
            drag += (ground.WheelDragMult * sink * (1 + (haste * haste))) + (wheel.WheelParamData.WaterDragMult * wet);
            if (wheel.DriveWheel && ground.BodyTcs * wheel.waterHeight > 0)
            {
                traction = MathF.Min(traction, wheel.WheelParamData.WaterBodyTcsMult);
            }
        }

        CarBodyParam body = car.CarComponents.AdaptOfDiffSurface.CarBodyParamData;

        // SPEED: a ray for each car and step, only where its answer counts.
        drag += body.BodyDragMult == 0 ? 0 : body.BodyDragMult * MathF.Abs(GetCarBodyFallIntoGround);
        drag += body.WaterBodyDragMult * MathF.Abs(GetBodyFallIntoWater);
        car.RB.Drag = body.Drag + drag + (car.Parameter is { } parameter ? parameter.Rigidbody.Drag : 0);
        car.TractionShare = traction;
        if (_moveDown is { } down)
        {
            down.CarDownParmData = GetWheelCarDown();
        }
    }

    /// <summary>Drag of the body for each metre that it lies in something.</summary>
    [ContentRecord]
    public struct CarBodyParam
    {
        /// <summary>Added to the model's own drag everywhere.</summary>
        public float Drag;

        public float BodyDragMult;
        public float WaterBodyDragMult;
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>The lowest points of the body.</summary>
        public List<Vector3> pointPosArray = [];

        public CarBodyParam CarBodyParamData;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
