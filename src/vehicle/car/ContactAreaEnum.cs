namespace Tovan.Vantorra.Car;

/// <summary>Which part of a car was hit; tested as bits.</summary>
public enum ContactAreaEnum
{
    Normal = 1,
    Head = 2,
    Tail = 4,
    All = 7,
}
