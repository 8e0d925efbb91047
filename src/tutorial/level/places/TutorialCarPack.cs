using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>A pack of the lessons with a better car in it.</summary>
public sealed class TutorialCarPack : Component
{
    /// <summary>Metres.</summary>
    public float pickDistance = 10;

    public int carId = 1002;

    /// <summary>The player has its car now.</summary>
    public void OnPicked() => SceneObject.SetActive(false);

    protected override void OnCreated()
    {
        if (Transform.Find("CarPackItem")?.GetComponent<CarPackItem>() is { } item && Core.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(carId) is { } car)
        {
            item.CarLevel = car.CarLevel;
            item.UpdateCarPackInfo();
        }
    }
}
