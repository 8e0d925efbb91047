using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The lobby's place while a new player is led through the first drive.</summary>
public sealed class NewbieGuideSubModule : BaseSubModule
{
    /// <summary>The lessons are worth more than their loading screen, should that fail to open.</summary>
    private const double LongestOpeningSeconds = 5;

    private bool _isRecordScene;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    /// <summary>Without the hall there is only bare sky, so the loading picture comes first.</summary>
    public static async GameTask BeginLessons()
    {
        // Whoever has begun them knows that there are lessons, also when he skips the rest.
        CustomDataManager.Inst.SetBool(CustomDataKey.DataGuideTip, false);
        CustomDataManager.Inst.SaveData().Forget();
        IUIManager ui = Kernel.Inst.UI!;
        ui.OpenPanel(PanelName.LoadingPanel);
        double giveUp = Clock.RealTime + LongestOpeningSeconds;
        await GameTask.Until(() => ui.ActiveSelf(PanelName.LoadingPanel) || Clock.RealTime > giveUp);
        GamingPeripheralSystem.Instance.EnterState<NewbieGuideSubModule, bool>(false);
    }

    public override string GetModuleName() => nameof(NewbieGuideSubModule);

    public override void OnEnter<T>(T param1)
    {
        if (param1 is bool isRecordScene)
        {
            _isRecordScene = isRecordScene;
            OnEnter();
        }
    }

    public override void OnEnter()
    {
        PackageTrial.Reach(VisitStage.OnTheWay);
        GamingPeripheralSystem.Instance.LeaveMainAndGarageScene();
        CommonModule.ReportLessons();
        Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection().CloseConnect();
        if (_isRecordScene)
        {
            Guide?.EnterRecord();
        }
        else
        {
            Guide?.EnterNewbieGuide();
        }
    }

    public override void OnExit() => Guide?.ExitNewbieGuide();

    /// <summary>The guide has gone on meanwhile: it is not entered a second time.</summary>
    public override void OnPopState(ISubModule? sourceModule)
    {
    }
}
