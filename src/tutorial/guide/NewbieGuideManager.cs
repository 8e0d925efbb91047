using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Leads a new player through his first drive, and remembers with his account how far he came.</summary>
public sealed partial class NewbieGuideManager : BaseModule, INewbieGuideManager
{
    private const string Defaults = "Assets/Vantorra/Configs/Tutorial/GuideProgressDataDefault.asset";

    private bool _isCompletedGuide;
    private bool _isReceivedReward;
    private bool _completeEnforceMatch;
    private int _savePointIndex;

    public bool IsCompletedGuide
    {
        get => _isCompletedGuide;
        private set => Keep(CustomDataKey.DataCompletedGuide, _isCompletedGuide = value);
    }

    public bool IsReceivedReward
    {
        get => _isReceivedReward;
        private set => Keep(CustomDataKey.DataReceivedReward, _isReceivedReward = value);
    }

    public bool CompleteEnforceMatch
    {
        get => _completeEnforceMatch;
        set => Keep(CustomDataKey.DataEnforceMatched, _completeEnforceMatch = value);
    }

    public int SavePointIndex
    {
        get => _savePointIndex;
        set => CustomDataManager.Inst.SetInt(CustomDataKey.DataSavePointID, _savePointIndex = value);
    }

    public bool InMinimapTutorial { get; set; }

    public override string GetModuleName() => "Tovan.Vantorra.NewbieGuide";

    public override void OnRegister(ICore core) => core.RegisterInterface<INewbieGuideManager, NewbieGuideManager>(this);

    public override GameTask<TvException?> Start(ICore core)
    {
        this.Listen(EventName.GUIDE_OPEN_REWARD_PAKAGE, OnOpenGuideRewardPackage);
        this.Listen(EventName.GUIDE_ENFORCE_CLICKED_MATCH, OnEnforceClickedMatch);

        // By whatever way he came into it: he may have pressed the button later, or a friend has started.
        this.Listen(UIEventName.EnterInGameModule, OnEnforceClickedMatch);
        return base.Start(core);
    }

    public void InitData()
    {
        CustomDataManager data = CustomDataManager.Inst;
        _isCompletedGuide = data.GetInt(CustomDataKey.DataCompletedGuide, 0) == 1;
        _isReceivedReward = data.GetInt(CustomDataKey.DataReceivedReward, 0) == 1;
        _savePointIndex = data.GetInt(CustomDataKey.DataSavePointID, 0);
        _completeEnforceMatch = data.GetInt(CustomDataKey.DataEnforceMatched, 0) == 1;
    }

    public void ResetData()
    {
        if (Kernel.Inst.Assets!.Load<GuideProgressData>(Defaults) is { } start)
        {
            (IsCompletedGuide, IsReceivedReward) = (start.IsCompletedGuide, start.IsReceivedReward);
            (SavePointIndex, CompleteEnforceMatch) = (start.SavePointIndex, start.CompletedEnforceMatch);
            Save();
        }
    }

    public void DebugCompleteGuide()
    {
        IsCompletedGuide = true;
        Save();
    }

    public void ShowRewards()
    {
        if (IsCompletedGuide && !IsReceivedReward)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.TutorialRewardPanel);
        }
    }

    private static void Keep(string key, bool value) => CustomDataManager.Inst.SetInt(key, value ? 1 : 0);

    private static void Save() => CustomDataManager.Inst.SaveData().Forget();

    private void OnOpenGuideRewardPackage()
    {
        IsReceivedReward = true;
        Save();
    }

    private void OnEnforceClickedMatch()
    {
        if (IsCompletedGuide && !CompleteEnforceMatch)
        {
            CompleteEnforceMatch = true;
            Save();
        }
    }
}
