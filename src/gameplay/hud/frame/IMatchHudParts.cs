using Qavi;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Engine.Motion;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the layouts of both displays have, so that they can share their sections.</summary>
internal interface IMatchHudParts
{
    CarStateMono CarState { get; }

    CarVelocityAngle CarVelocityAngle { get; }

    RectTransform CarInfo { get; }

    RectTransform WinningStreak { get; }

    RectTransform Coin { get; }

    RectTransform CoinIcon { get; }

    RectTransform CoinFlyItem { get; }

    TovanText TextCoin { get; }

    RectTransform Team { get; }

    RectTransform Notification { get; }

    Animator YouGot { get; }

    TovanText TextWhoseCar { get; }

    TovanText TextGain { get; }

    RectTransform ResettingVehicle { get; }

    RectTransform LoadingContent { get; }

    TovanText TextGameCountDown { get; }

    TovanText KillInfoRemainNumText { get; }

    TovanText KillInfoKillNumText { get; }

    RectTransform TsfBattery { get; }

    RectTransform Facts { get; }

    RectTransform Signs { get; }

    TovanButton BtnSetting { get; }

    TovanButton BtnMuteAudio { get; }

    TovanButton BtnCapterAudio { get; }

    TovanImage SpeakerIcon { get; }

    TovanImage MicrophoneIcon { get; }

    Animator FinalPrepare { get; }

    Animator InCircleWarning { get; }

    RectTransform InCircleWarningLine { get; }

    Animator FateCall { get; }

    TovanText FateWord { get; }

    TovanText FatePlace { get; }

    Animator DisablingDuel { get; }

    TovanText SafeAreaShrinkTip { get; }

    TovanImage SafeAreaShrinkTipBg { get; }

    RectTransform MinimapContent { get; }

    MinimapView Minimap { get; }

    RectTransform TimeoutRect { get; }

    TovanImage TimeoutProgress { get; }

    TovanText TxtPlayerPos { get; }

    TovanButton MinimapBottom { get; }

    TovanButton BtnOpenMinimap { get; }

    TovanButton BtnSwitchMainimapMode { get; }

    TovanButton BtnCamera { get; }

    RectTransform CameraGrids { get; }

    TovanImage CameraIcon { get; }

    RectTransform TeamRace { get; }

    TovanImage TeamRaceMask { get; }

    TovanText TeamMyScoreText { get; }

    TovanText TeamEnemyScoreText { get; }

    TovanText EndScore { get; }

    RectTransform Clock { get; }

    TovanText ClockTime { get; }

    RectTransform MyTeam { get; }

    RectTransform EnemyTeam { get; }

    RectTransform TeamPKEndCountDown { get; }

    TovanText RaceEndSeconds { get; }

    /// <summary>Only teams have a board.</summary>
    TovanText? BoardSeconds => null;

    Animator TeamPkReward { get; }

    RectTransform RewardCars { get; }

    TovanButton RewardCountDown { get; }

    TovanImage RewardRing { get; }

    TovanText RewardSeconds { get; }

    TovanText RewardCoins { get; }

    RectTransform RewardCoinIcon { get; }

    RectTransform RewardGridHighlight { get; }

    TovanImage CoinHighlight { get; }

    TovanImage TimeOutRectHighlight { get; }

    TovanImage MinimapHighlight { get; }

    TovanImage MinimapShopHighlight { get; }

    TovanImage MinimapEnemyHighlight { get; }
}
