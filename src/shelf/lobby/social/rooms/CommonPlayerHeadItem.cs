/*
 * Shows the car picture for an id; SetRefrence has to run before UpdateData, because it finds the
 * image that UpdateData fills.
 */
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem;

namespace Qavi;

/// <summary>A player as the picture of his car. Its data is the car's id.</summary>
public sealed class CommonPlayerHeadItem : UIItem
{
    private const string Pictures = "Assets/Vantorra/Qavi/GamePlay/GameSelectCar/Atlas/Car/";

    private Image _playerIcon = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _playerIcon = transform.GetComponentFromChild<Image>("HeadIcon")!;
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        // Data that is not an int counts as id 0. An id without a configuration leaves the image
        // as it is.
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(data as int? ?? 0) is { } car)
        {
            _playerIcon.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{Pictures}{car.CarUiPath}.png");
        }
    }
}
