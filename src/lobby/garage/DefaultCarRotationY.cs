namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How far the car is turned for each page of its wheels, in degrees.</summary>
public static class DefaultCarRotationY
{
    public const float TabBack = 75;
    public const float TabFront = -16;
    public const float TabAll = 14.5f;
}
