namespace Tovan.Vantorra.GamingPeripheralSystem.Model;

/// <summary>The cars that stand in the hall.</summary>
public sealed class HallCarDisplays
{
    public void Dispose()
    {
    }
}
