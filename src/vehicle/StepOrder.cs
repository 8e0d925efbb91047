namespace Tovan.Vantorra.Car;

/// <summary>Who comes when in a physics step, for <c>[CallbackOrder(Step = StepOrder.Wheels)]</c>. What names no order, such as the dispatcher, comes before all of these.</summary>
/// <remarks>The order is part of how cars drive: a car before its wheels would cancel the friction that the hand brake has just set.</remarks>
public static class StepOrder
{
    public const int Wheels = 10;
    public const int CarController = 20;
    public const int LeapStabiliser = 30;
    public const int SurfaceAdaptation = 40;
    public const int CarDownMesh = 50;
    public const int SuspensionParts = 60;
    public const int Attitude = 70;
    public const int Nitro = 80;
    public const int RollCounter = 90;
    public const int LandingNitro = 100;
    public const int Rewind = 110;

    /// <summary>Whoever measures how a car drives reads this step's speed, not the last one's.</summary>
    public const int Measures = 120;
}
