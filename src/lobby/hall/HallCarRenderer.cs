namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Shows a car in the hall itself, in its light.</summary>
public sealed class HallCarRenderer : CarRenderer
{
    public override void Init()
    {
    }
}
