using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The sounds of a car's wheels, hits and glass.</summary>
public class VehicleSFX : Component;
