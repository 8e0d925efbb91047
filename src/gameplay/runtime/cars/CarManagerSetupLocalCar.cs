using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>This has just become the local player's car.</summary>
public readonly record struct CarManagerSetupLocalCar(CarController Car);
