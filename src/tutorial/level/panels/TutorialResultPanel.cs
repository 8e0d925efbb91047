using System.Globalization;
using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Vantorra.Logic.Tutorial;
using Lobby = Tovan.Vantorra.GamingPeripheralSystem.GamingPeripheralSystem;

namespace Tovan.Vantorra.Tutorial;

/// <summary>The end of the lessons, a victory for whoever has won his duels, and the way into the hall.</summary>
public sealed partial class TutorialResultPanel
{
    private bool _isLeaving;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    protected override void Initialize()
    {
        PanelMgr.Inst.ClosePanel<TutorialInputControllerPanel>();
        PanelMgr.Inst.ClosePanel<TutorialHUDPanel>();
        PanelMgr.Inst.ClosePanel<TutorialBigMapPanel>();

        // With the way out of the lessons: they are over.
        PanelMgr.Inst.ClosePanel<GuideSubtitlePanel>();
        Kernel.Inst.UI!.ClosePanel(PanelName.SettingsPanel);
        Kernel.Inst.UI.ClosePanel(PanelName.CommonDialogPanel);
    }

    protected override void Start()
    {
        Guide?.StartNewStep(142);
        Guide?.CompleteCurStep(1);
        Guide?.StartNewStep(143);
        int drivers = TutorialGameManager.Singleton.GetCarCnt();
        int beaten = TutorialGameManager.Singleton.BeatenCount;
        TopOneImage.SceneObject.SetActive(drivers - beaten == 1);
        RankNum1.Value = (drivers - beaten).ToString(CultureInfo.InvariantCulture);
        RankTotal1.Value = drivers.ToString(CultureInfo.InvariantCulture);
        NumKilled.Value = beaten.ToString(CultureInfo.InvariantCulture);
        if (Lobby.Instance?.GetModule<UserInfoModule>()?.UserBaseInfo is { } self)
        {
            NickName.Value = self.Nickname;
            HeadIcon.Sprite = CommonPlayerHeadItem.FaceOf(self.Uid, self.HeadImg);
        }

        QaviFactory.Instantiate<CarLevelItem>(TsfCarInfo)!.Show(TutorialGameManager.Singleton.Player.carId);
    }

    protected override void OnEventOnBackAction()
    {
        if (!_isLeaving)
        {
            _isLeaving = true;
            Leave().Forget();
        }
    }

    private static async GameTask Leave()
    {
        Guide?.CompleteCurStep(1);
        Kernel.Inst.UI!.OpenPanel(PanelName.LoadingPanel);
        await GameTask.Until(static () => Kernel.Inst.UI!.ActiveSelf(PanelName.LoadingPanel));
        Kernel.Inst.GetModule<IGamingPeripheralSystem>()!.GotoHallFromLoginOrNewbieGuide();
    }
}
