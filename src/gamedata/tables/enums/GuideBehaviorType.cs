namespace cfg;

/// <summary>What a step of the first-time guide does.</summary>
public enum GuideBehaviorType
{
    ClickBtn = 0,
    ChangeBtnsActive = 1,
    OpenPanel = 2,
    SetTimeScale = 3,
    WaitEvent = 4,
    WaitTime = 5,
    SimpleQTE = 6,
    ChangeCarController = 7,
    HighlightUI = 8,
    StartLevel_SoloPK1 = 9,
    ShowCarLevelTip = 10,
    ListenEvent = 11,
    ShowCarReward = 12,
    SavePoint = 13,
    StartLevel_CarPack = 14,
    StartLevel_Poison = 15,
    StartLevel_ActivelyPK = 16,
    ReminderClickPKBtn = 17,
    TurnToEnd = 18,
    MimapTutorial = 19,
    StepPoint = 20,
    PlayVideo = 21,
    ChangeFreezeState = 22,
}
