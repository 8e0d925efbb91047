namespace Tovan.Vantorra.Car.Tests;

/// <summary>Stands for the match's own class, which the template of others' cars names.</summary>
public sealed class CarSimulator : VehicleSimulator;
