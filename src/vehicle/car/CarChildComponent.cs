using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A behaviour on an object below the car.</summary>
public abstract class CarChildComponent : Component;
