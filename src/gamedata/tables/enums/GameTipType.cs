namespace cfg;

/// <summary>The banners of a match.</summary>
public enum GameTipType
{
    CoutDownNum = 1,
    ArenaShrinkTip = 2,
    ArenaShrinkAlarm = 3,
    ArenaShrinkBegin = 4,
    AirdropPreview = 5,
    Airdrop = 6,
    TeammateJoinDuel = 7,
    EnemyJoinDuel = 8,
    TeammateStartPK = 9,
    TeammateJoinOtherDuel = 10,
    TeammateWin = 11,
    TeammateLose = 12,
    TeammateOutByCircle = 13,
    TeammateReviveMe = 14,
    MeReviveTeammate = 15,
    TeammateReviveOther = 16,
    MultiKill = 17,
    CoinLacking = 18,
    MeInviteFollow = 19,
    TeammateAcceptFollow = 20,
    TeammateRefuseFollow = 21,
    TeammateFollowProcessing = 22,
    FinalCountDown = 23,
    NewAirdropInSafeArea = 24,
    RegularStyle = 25,
    TeammateDraggedInPK = 26,
}
