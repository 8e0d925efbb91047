using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The values of one kind of computer driver.</summary>
public class BaseAIConfigAsset : DataAsset
{
    public BaseAIConfig AIConfig { get; set; } = new();

    public AISensorConfig Sensors { get; set; } = new();
}
