namespace Tovan.Vantorra.Car;

/// <summary>Drivetrain, steering and cameras of a model.</summary>
public sealed class CarControllerConfig
{
    public VehicleConfig Vehicle = new();
    public CarConfig Car = new();
    public EngineConfig Engine = new();
    public SteerConfig Steer = new();
    public GearboxConfig Transmission = new();
    public WheelConfig Wheel = new();
}
