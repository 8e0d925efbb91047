using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Vantorra.Logic.Tutorial;

/// <summary>A rival's name, with the level of his car.</summary>
public sealed class TutorialWayPointAIUI : WaypointUI
{
    private LevelPlate _level = null!;
    private Image? headImg;

    public void SetCarInfo(TutorialAICar aiCar)
    {
        titleText?.Value = aiCar.ownName;
        headImg?.Sprite = Core.Inst.GetModule<IGamingPeripheralSystem>()?.GetRandomSystemAvatar();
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
        headImg = Find<Image>("HeadImg");
    }
}
