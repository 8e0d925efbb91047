using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.TovanUIExtend.WheelConfig;

namespace Tovan.Vantorra.GamePlay;

/// <summary>In free roam the player tunes the wheels of his car where it stands. All else is hidden, and the camera looks at the wheels that are meant.</summary>
public partial class GameWheelConfigPanel : IQaviOpen<int, CarController>
{
    private const int AllWheels = 2;

    private int _carID;
    private CarController? _carController;
    private bool _isRacing;

    public GameTask<bool> OnOpen(int carID, CarController? carController)
    {
        (_carID, _carController) = (carID, carController);
        MyWheelConfigController.SetTargetCar(carController);
        MyWheelConfigController.ShowTab(AllWheels);
        return GameTask.FromResult(carID != 0 && carController is not null);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<int>(0), param.Get<CarController>(1));

    /// <summary>Without a car there is nothing to tune.</summary>
    protected override GameTask<bool> OnOpen()
    {
        _carController = null;
        return GameTask.FromResult(false);
    }

    protected override void Initialize()
    {
        MyWheelConfigController.Init();
        MyWheelConfigController.InitTrack(true, ETrackSccene.FreeRoam);
        MyWheelConfigController.OnChangeTab = OnChangeTab;
    }

    protected override void OnEnable()
    {
        _isRacing = DataUtils.InPking();
        HideOtherUI(true);
    }

    /// <summary>Whoever is taken away keeps what he has set, too.</summary>
    protected override void OnDisable()
    {
        Keep();
        HideOtherUI(false);
        Kernel.Event.Invoke(EventName.CAMERA_EXIT_SPECIAL_MODE);
        MyWheelConfigController.TrackCacheEvent();
    }

    /// <summary>A race begins, or somebody else drives on with him: no time for wheels.</summary>
    protected override void OnUpdate(float dt)
    {
        bool wasRacing = _isRacing;
        _isRacing = DataUtils.InPking();
        if ((_isRacing && !wasRacing) || DataUtils.followData?.AmIFollowedFrom == true)
        {
            Close();
        }
    }

    protected override void OnEventExitAction() => Close();

    private void Keep()
    {
        if (_carController is { IsDestroyed: false } car)
        {
            int id = _carID;
            string tuning = car.CarWheelModify.ToString();
            Kernel.Log.Info("carWheelModify:" + tuning);
            GameLogicConnection.Inst?.RequestUpdateWheelTuning(id, tuning, () => Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.UpdateCarWheelTuningCache(id, tuning));
        }
    }

    private static void OnChangeTab(int index) => Kernel.Event.Invoke(EventName.CAMERA_ENTER_SPECIAL_MODE, index switch
    {
        0 => WheelConfigCameraType.RightRear,
        1 => WheelConfigCameraType.RightFront,
        _ => WheelConfigCameraType.RightBoth,
    });

    private void HideOtherUI(bool hideOtherUI)
    {
        UIUtils.HideAllUI(hideOtherUI);
        if (PanelMgr.Inst.GetPanelInfo(PanelName.GameInputControllerPanel)?.UIBasePanel?.OwnerGameObject.GetComponent<CanvasGroup>() is { } controls)
        {
            // Free roam lets them show while all else is hidden.
            controls.IgnoresParents = !hideOtherUI;
        }

        UIUtils.SetApart(OwnerRectTransform ? OwnerGameObject : null, hideOtherUI);
    }
}
