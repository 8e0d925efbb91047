namespace Tovan.Vantorra.Car;

/// <summary>The values of drivers who race.</summary>
public sealed class PursuitAIConfigAsset : BaseAIConfigAsset
{
    public PursuitAIConfig PursuitAIConfig { get; set; } = new();
}
