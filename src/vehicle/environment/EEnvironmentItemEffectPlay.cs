namespace Tovan.Vantorra.Car;

/// <summary>Where a thing's effect plays.</summary>
public enum EEnvironmentItemEffectPlay
{
    /// <summary>At the thing.</summary>
    Local,
    ContactPoint,
}
