using Tovan.Core;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>A rival's name, with the level of his car.</summary>
public sealed class TutorialWayPointAIUI : WaypointUI
{
    private LevelPlate _level = null!;

    public void SetCarInfo(TutorialAICar aiCar)
    {
        titleText?.Value = aiCar.ownName;
        if (Core.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(aiCar.carId) is { } car)
        {
            _level.Show(car.CarLevel);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        LevelTagParts parts = new(Transform);
        _level = new LevelPlate(parts.Level, parts.TextLevel);
    }
}
