using cfg;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Makes the steps of the guide from the rows of its table.</summary>
public static class GuideBehaviorFactory
{
    public static IGuideBehavior? CreateGuideBeihavior(GuideBehaviorInfo row)
    {
        switch (row.Type)
        {
            case GuideBehaviorType.ClickBtn: return new GBClickBtn(row);
            case GuideBehaviorType.ChangeBtnsActive: return new GBChangeBtnsActive(row);
            case GuideBehaviorType.OpenPanel: return new GBOpenPanel(row);
            case GuideBehaviorType.SetTimeScale: return new GBSetTimeScale(row);
            case GuideBehaviorType.WaitEvent: return new GBWaitEvent(row);
            case GuideBehaviorType.WaitTime: return new GBWaitTime(row);
            case GuideBehaviorType.SimpleQTE: return new GBSimpleQTE(row);
            case GuideBehaviorType.ChangeCarController: return new GBChangeCarController(row);
            case GuideBehaviorType.HighlightUI: return new GBHighlightUI(row);
            case GuideBehaviorType.StartLevel_SoloPK1: return new GBStartSoloPK1(row);
            case GuideBehaviorType.ShowCarLevelTip: return new GBShowCarLevelTip(row);
            case GuideBehaviorType.ListenEvent: return new GBListenEvent(row);
            case GuideBehaviorType.ShowCarReward: return new GBShowCarReward(row);
            case GuideBehaviorType.SavePoint: return new GBSavePoint(row);
            case GuideBehaviorType.StartLevel_CarPack: return new GBStartCarPack(row);
            case GuideBehaviorType.StartLevel_Poison: return new GBStartPoison(row);
            case GuideBehaviorType.StartLevel_ActivelyPK: return new GBStartActivelyPK(row);
            case GuideBehaviorType.ReminderClickPKBtn: return new GBReminderClickPKBtn(row);
            case GuideBehaviorType.TurnToEnd: return new GBTurnToEnd(row);
            case GuideBehaviorType.MimapTutorial: return new GBMimapTutorial(row);
            case GuideBehaviorType.StepPoint: return new GBStepPoint(row);
            case GuideBehaviorType.PlayVideo: return new GBPlayVideo(row);
            case GuideBehaviorType.ChangeFreezeState: return new GBChangeFreezeState(row);
            default:
                Kernel.Log.Error($"工厂中没有 {row.Type} 类型的构造函数！");
                return null;
        }
    }
}
