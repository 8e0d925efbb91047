using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.Tutorial;

/// <summary>A car that the winner of a lesson's duel may take.</summary>
public sealed partial class TutorialPkRewardItem
{
    private Action<int>? _callBack;
    private int _carID;

    /// <param name="index">From 0; its key is the number.</param>
    public void SetData(int carID, int index, Action<int>? callBack)
    {
        (_carID, _callBack) = (carID, callBack);
        ButtonKeys keys = Button.SceneObject.GetOrAddComponent<ButtonKeys>();
        keys.Keys = KeyBindings.Prize(index);
        KeyCap cap = OwnerGameObject.GetComponentInChildren<KeyCap>(includeInactive: true)!;
        cap.Button = keys;
        cap.Refresh();
        HasChoose.SceneObject.SetActive(false);
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(carID) is not { } car)
        {
            return;
        }

        TextCarName.Value = car.CarTitle;
        TextCarLevel.Value = car.CarLevel.ToString(CultureInfo.InvariantCulture);
        ImgCar.Sprite = UIUtils.GetCarCommonImage(car.CarUiGaragePath);
        int quality = new CarLevel(car.CarLevel).Quality;
        Level1.SetActive(quality == 1);
        Level2.SetActive(quality == 2);
        Level3.SetActive(quality == 3);
        Level4.SetActive(quality == 4);
    }

    protected override void OnEventOnButtonClickAction() => _callBack?.Invoke(_carID);
}
