using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Marks an object that never moves.</summary>
public sealed class StaticView : Component;
