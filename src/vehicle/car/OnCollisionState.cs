namespace Tovan.Vantorra.Car;

/// <summary>The last that was heard of the car body's contacts.</summary>
public enum OnCollisionState
{
    Exit = 0,
    Enter = 1,
    Stay = 2,
}
