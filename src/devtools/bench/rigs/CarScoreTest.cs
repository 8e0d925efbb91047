using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What a scene with several test cars is made of.</summary>
public sealed class CarScoreTest : Component
{
    public SceneObject? PlanePrefab;
    public CarController? CarPrefab;
    public TextAsset? CarConfigJson;

    [Transient]
    public cfg.CarConfigs? configs { get; set; }

    [Transient]
    public List<CarController> CarList { get; } = [];
}
