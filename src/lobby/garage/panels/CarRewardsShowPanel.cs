using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A new car in the middle of a drive: the player may go on in it at once.</summary>
public partial class CarRewardsShowPanel
{
    private const float BandHeight = 460;

    private readonly CommonCar carItem = new();
    private CarConfig? carConfig;

    private static IGamePlay? Play => Kernel.Inst.GetModule<IGamePlay>();

    /// <summary>As analytics count them: 1, 2 and 3 for teams of one, two and four, 4 for free roam.</summary>
    public static int ModeType => Play?.GameMode == GameMode.FreeRoam ? 4 : Play?.GetTeamMemberCount() switch { 1 => 1, 2 => 2, 4 => 3, _ => 0 };

    protected override GameTask<bool> OnOpen()
    {
        Kernel.Inst.UI!.ClosePanel(PanelName.SignPanel);
        return GameTask.FromResult(carConfig is not null);
    }

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        carConfig = param.Get<CarConfig>();
        return OnOpen();
    }

    protected override void Start()
    {
        PanelBG.Height = Bg_02.Rect.Height = BandHeight;
        Bg_02.Rect.Width = PanelBG.Rect.Width;
        if (carConfig is null)
        {
            return;
        }

        if (Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.ItemConfigs.GetOrDefault(carConfig.Itemid) is null)
        {
            Kernel.Log.Error("!道具id[{0}]在道具表中不存在", carConfig.Itemid);
            return;
        }

        carItem.Setup((RectTransform)GridLayout.Transform, 1);
        carItem.Show(carConfig);
        carItem.ActiveChildren(true);
    }

    protected override void OnEventOnBtnOKClickAction()
    {
        TrackAppClick("立即驾驶");
        Kernel.Event.Invoke(EventName.CHANGE_CAR_IN_FREEROAM, carConfig!.Id);
        Close();
    }

    protected override void OnEventOnBtnCancelClickAction()
    {
        TrackAppClick("返回");
        Close();
    }

    private void TrackAppClick(string btnName) => ThinkingDataImp.Track(ThinkingDataImp.EventName.AppClick, new()
    {
        ["game_type"] = GamingPeripheralSystem.LobbyGameType,
        ["mode_type"] = ModeType,
        ["match_mode"] = (Play?.GameMode ?? default).ToMatchMode(),
        ["rid"] = Play?.GameRid,
        ["screen_name"] = "车辆获取弹窗页",
        ["btn_name"] = btnName,
        ["car_level"] = carConfig?.CarLevel,
        ["car_id"] = carConfig?.Id,
    });
}
