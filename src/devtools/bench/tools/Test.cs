using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Marks an object of a test scene.</summary>
public sealed class Test : Component;
