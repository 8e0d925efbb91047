using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>The way back, for authors: reads a car that drives well into the asset.</content>
public sealed partial class CarParameter
{
    private static readonly WheelConfigCameraType[] s_wheelViews =
    [
        WheelConfigCameraType.RightBoth, WheelConfigCameraType.RightFront, WheelConfigCameraType.RightRear,
        WheelConfigCameraType.LeftBoth, WheelConfigCameraType.LeftFront, WheelConfigCameraType.LeftRear,
    ];

    public void LoadFromCar() => LoadFromCar(Car!);

    public void LoadFromCar(CarController car)
    {
        Try(nameof(CopyRigidbody), () => CopyRigidbody(car));
        Try(nameof(CopyCarController), () => CopyCarController(car));
        Try(nameof(CopyCollider), () => CopyCollider(car));
        Try(nameof(CopyWheels), () => CopyWheels(car));
        Try(nameof(CopyComponents), () => CopyComponents(car));
        Try(nameof(CopyWheelTuningLimit), () => CopyWheelTuningLimit(car));
        Log.Info("LoadFromCar Success!");
    }

    private static (Vector3 Position, Quaternion Rotation) PlaceOf(Transform? anchor) =>
        anchor ? (anchor.LocalPosition, anchor.LocalRotation) : (default, Quaternion.Identity);

    private static void CopyWheel(WheelsConfig.WheelConfig into, Wheel? wheel, Transform root)
    {
        if (!wheel)
        {
            throw new InvalidOperationException($"'{root.Name}' lacks a wheel");
        }

        into.IsHandBrake = wheel.IsHandBrakeWheel;
        into.Position = root.InverseTransformPoint(wheel.Transform.Position);
        into.Scale = wheel.Transform.LossyScale;
        into.ViewScale = wheel.WheelView ? wheel.WheelView.LossyScale : into.ViewScale;
        into.WheelCollider.CaptureFrom(wheel.TyreCollider);
        into.Wheel.CaptureFrom(wheel);
    }

    private void CopyRigidbody(CarController car)
    {
        Body body = car.RB;
        Rigidbody.Mass = body.Mass;
        Rigidbody.Drag = body.Drag;
        Rigidbody.AngularDrag = body.AngularDrag;
        Rigidbody.AutomaticCenterOfMass = body.AutomaticCentreOfMass;
        Rigidbody.CollisionDetection = body.CollisionDetection;
        Rigidbody.CenterOfMass = FindMarker(car).LocalPosition;
    }

    private void CopyCarController(CarController car)
    {
        VehicleConfig vehicle = CarController.Vehicle;
        vehicle.OverrideCameraPreset_FreeRoam = car.OverrideCameraPreset_FreeRoam;
        vehicle.OverrideCameraPreset_Other = car.OverrideCameraPreset_Other;
        vehicle.VehicleName = car.VehicleName;
        vehicle.COM = car.COM!.LocalPosition;
        CopyCameras(car.CarCameraPoses, vehicle);
        CarController.Car.SteerWheelMaxAngle = car.SteerWheelMaxAngle;
        CarController.Car.StartEngineInAwake = car.StartEngineInAwake;
        CarController.Car.StartEngineDelay = car.StartEngineDellay;
        CarController.Car.SlippingThreshold = car.SlippingThreshold;
        CarController.Engine.Copy(car.Engine);
        CarController.Steer.Copy(car.Steer);
        CarController.Transmission.Copy(car.Gearbox);
        CarController.Wheel.Copy(car.Wheel);
    }

    private static void CopyCameras(CarCameraPoses poses, VehicleConfig vehicle)
    {
        (vehicle.FirstPersonCameraPos, vehicle.FirstPersonCameraRot) = PlaceOf(poses.FirstPersonCameraPos);
        (vehicle.RearSideCameraPos, vehicle.RearSideCameraRot) = PlaceOf(poses.RearSideCameraPos);
        (vehicle.HoodCameraPos, vehicle.HoodCameraRot) = PlaceOf(poses.HoodCameraPos);
        (vehicle.ROZUCameraPos_1, vehicle.ROZUCameraRot_1) = PlaceOf(poses.ROZUCameraPos_1);
        (vehicle.ROZUCameraPos_2, vehicle.ROZUCameraRot_2) = PlaceOf(poses.ROZUCameraPos_2);
        (vehicle.MovieMobileCameraPos, vehicle.MovieMobileCameraRot) = PlaceOf(poses.MovieMobileCameraPos);
        (vehicle.MovieFixedCameraPos, vehicle.MovieFixedCameraRot) = PlaceOf(poses.MovieFixedCameraPos);
        Transform?[] observers = poses.ObserverCameraArray.Length > 0 ? poses.ObserverCameraArray : new Transform?[1];
        vehicle.ObserverCameraArrayPos = [.. observers.Select(static o => PlaceOf(o).Position)];
        vehicle.ObserverCameraArrayRot = [.. observers.Select(static o => PlaceOf(o).Rotation)];
        vehicle.WheelConfigCameraPos = new();
        vehicle.WheelConfigCameraRot = new();
        Dictionary<WheelConfigCameraType, Transform> views = poses.WheelConfigCameraDict.Dict;
        foreach (WheelConfigCameraType view in views.Count > 0 ? (IEnumerable<WheelConfigCameraType>)views.Keys : s_wheelViews)
        {
            (Vector3 position, Quaternion rotation) = PlaceOf(views.GetValueOrDefault(view));
            vehicle.WheelConfigCameraPos.SetModule(view, position);
            vehicle.WheelConfigCameraRot.SetModule(view, rotation);
        }
    }

    private void CopyCollider(CarController car)
    {
        Transform hull = OnlyCollider(car.SceneObject).Transform;
        Collider.Position = car.Transform.InverseTransformPoint(hull.Position);
        Collider.Scale = hull.LossyScale;
    }

    private void CopyWheels(CarController car)
    {
        Corners<Wheel> wheels = GetWheel(car);
        CopyWheel(Wheels.FrontLeft, wheels.FrontLeft, car.Transform);
        CopyWheel(Wheels.FrontRight, wheels.FrontRight, car.Transform);
        CopyWheel(Wheels.BackLeft, wheels.BackLeft, car.Transform);
        CopyWheel(Wheels.BackRight, wheels.BackRight, car.Transform);
    }

    private void CopyComponents(CarController car) => Components.Copy(car.CarComponents);

    private void CopyWheelTuningLimit(CarController car) => wheelTuningLimit.CopyFrom(car.wheelTuningLimit);
}
