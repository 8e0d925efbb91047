using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A behaviour on the car's own object.</summary>
public abstract class CarComponent : Component;
