using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The local player drives another model from now on.</summary>
public readonly record struct SelfPlayerChangeCar(CarController car, CarParameter? carParameter);
