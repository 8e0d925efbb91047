using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The one face that cameras, sounds, displays and rules see of a car, whatever moves it.</summary>
/// <remarks>A destroyed car is not null behind this interface: ask <see cref="CarUtil.IsAlive"/>.</remarks>
public interface ICar
{
    /// <summary>True for a car that follows poses from elsewhere, false for one with an engine.</summary>
    bool IsSimulated { get; }

    /// <summary>The local player drives it.</summary>
    bool IsPlayerVehicle { get; set; }

    /// <summary>Of the scene object.</summary>
    string Name { get; }

    string CameraPreset_FreeRoam { get; }

    string CameraPreset_Other { get; }

    /// <summary>The longest edge, metres.</summary>
    float Size { get; }

    float EngineLoad { get; }

    /// <summary>m/s.</summary>
    float CurrentSpeed { get; }

    /// <summary>km/h.</summary>
    float SpeedInHour { get; }

    /// <summary>Degrees from the nose to where the car goes, positive to its right.</summary>
    float VelocityAngle { get; }

    Vector3 Velocity { get; }

    /// <summary>The throttle that the engine applies, 0 to 1.</summary>
    float CurrentAcceleration { get; }

    /// <summary>1 forward, -1 backward, 0 below 1 m/s.</summary>
    int VehicleDirection { get; }

    /// <summary>At least one wheel touches the ground.</summary>
    bool VehicleIsGrounded { get; }

    bool VehicleIsFullyGrounded { get; }

    bool VehicleIsDrifting { get; }

    bool InBoost { get; }

    /// <summary>Some camera sees it; up to half a second old.</summary>
    bool VehicleIsVisible { get; }

    /// <summary>Seconds since a wheel last touched the ground.</summary>
    float VehicleIsGroundedTime { get; }

    bool InHandBrake { get; }

    bool IsBurningTire { get; set; }

    bool Damaged { get; }

    CarView? CarView { get; set; }

    /// <summary>Old view, new view.</summary>
    Action<CarView?, CarView?>? OnCarViewChanged { get; set; }

    VehicleSFX? VehicleSFX { get; set; }

    SceneObject CarObject { get; }

    /// <summary>What players see: the view where there is one.</summary>
    Transform VisualTransform { get; }

    /// <summary>What physics moves.</summary>
    Transform LogicTransform { get; }

    Body RB { get; }

    /// <summary>The box around all that is seen, in the car's axes, its middle on the car's centre plane.</summary>
    Bounds Bounds { get; }

    /// <summary>The same from the meshes' own boxes.</summary>
    Bounds LocalBounds { get; }

    CarCameraPoses CarCameraPoses { get; }

    ICarControl? CarControl { get; set; }

    DamageableObject? EngineDamageableObject { get; }

    /// <summary>With the seconds that the start takes.</summary>
    Action<float>? OnStartEngineAction { get; set; }

    Action? BackFireAction { get; set; }

    IReadOnlyList<IWheel> IWheels { get; }

    /// <summary>The body got another collision mesh.</summary>
    Action<Bounds>? OnColliderBoundsUpdate { get; set; }

    Action? OnCarParameterAppliedCompleted { get; set; }

    /// <summary>The body began to touch something.</summary>
    Action<ICar, Contact>? OnCollision { get; set; }

    Func<bool> IsFollowedByFormationCar { get; set; }

    Func<bool> IsFollowedFromFormationCar { get; set; }

    /// <summary>Refills the list with the eight corners of the car's box in the world: the front face clockwise from its upper left, then the rear face.</summary>
    void GetBoundsPoints(List<Vector3> points);

    /// <summary>Stops the car and stands it upright where it is.</summary>
    void ResettingVehicle(bool changeRotation = true, bool resetRigidbody = true);

    bool InRGear();

    bool InNGear();

    void StopEngine();

    CarParameter? CarParameter { get; }

    /// <summary>Makes the car drive as a model does, from the next physics step on.</summary>
    void ApplyCarParameter(CarParameter? parameter);

    CarWheelModify CarWheelModify { get; }

    void ApplyWheelModify(CarWheelModify? modify);
}
