namespace Tovan.Vantorra.Car;

/// <summary>Kinds of tyres; each finds another grip on each ground.</summary>
public enum WheelType
{
    Default = 0,
    Supercar = 1,
    OffRoad = 2,
    Snow = 3,
}
