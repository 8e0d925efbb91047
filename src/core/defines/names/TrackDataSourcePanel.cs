namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The panel from which an analytics event comes.</summary>
public static class TrackDataSourcePanel
{
    public const int FriendPanel = 1;
    public const int GameResultPanel = 2;
    public const int UserInformationPanel = 3;
    public const int BattleRecordDataPanel = 4;
    public const int GameFreeRoamPanel = 5;
}
