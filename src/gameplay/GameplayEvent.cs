using cfg;
using Tovan.Core;
using Tovan.Engine.Minimap;
using Tovan.StateSync;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The named events that carry players, duels, cars and what else only matches know.</summary>
/// <remarks>Unheard: it is raised for whoever wants to follow a match, and nobody here does; the display learns it in another way.</remarks>
public static class GameplayEvent
{
    public static readonly GameEvent<PlayerModelData> UI_RegisterMiniMapPoint = new(); // unheard
    public static readonly GameEvent<PlayerModelData> UI_UnregisterMiniMapPoint = new(); // unheard
    public static readonly GameEvent<DeadZoneInfoModelData> UI_UpdateSafeAreaCircle = new();
    public static readonly GameEvent<OtherPlayerMapItemBase> UI_AddMinimapItemToBeHighlighted = new();
    public static readonly GameEvent<MinimapItem> UI_AddMInimapItemToBeHighlightedNonePlayer = new();
    public static readonly GameEvent<bool, int, AirdropInfoModelData?> ShowAirdropInteractUI = new(); // active, airdrop, model
    public static readonly GameEvent<bool, ShopItem> ShowShopInteractUI = new(); // active, shop
    public static readonly GameEvent<IPkData> UI_ShowDuelDestination = new();
    public static readonly GameEvent<IPkData> UI_HideDuelDestination = new();
    public static readonly GameEvent<IPkData> UI_UpdateDuelDestination = new();
    public static readonly GameEvent<FinalDuelInfoModelData> UI_ShowFinalDuelDestination = new();
    public static readonly GameEvent<FinalDuelInfoModelData> UI_HideFinalDuelDestination = new();
    public static readonly GameEvent<int, RemotePosition> UpdatePlayerPosition = new(); // uid, position
    public static readonly GameEvent<PlayerModelData> ChangeWatcherViewKillInfo = new();
    public static readonly GameEvent<MinimapCamera> CreateMinimapCamera = new();
    public static readonly GameEvent<MinimapCamera> CREATE_BIGMAP_CAMERA = new();
    public static readonly GameEvent<ICar> SETUP_CAR = new();
    public static readonly GameEvent<FormationRole> SET_FORMATION_ROLE = new();
    public static readonly GameEvent<IPkData> DuelStart = new();
    public static readonly GameEvent<IPkData> DuelOver = new();
    public static readonly GameEvent<FinalDuelInfoModelData> FinalDuelStart = new();
    public static readonly GameEvent<FinalDuelInfoModelData> FinalDuelOver = new();
    public static readonly GameEvent<int, IPkData> PlayerJoinDuel = new(); // uid, duel
    public static readonly GameEvent<IPkData> DuelGoalMoved = new(); // also told of the first goal
    public static readonly GameEvent<CarSimulator?, CarSimulator?> ON_WATCH_PLAYER_CHANGED = new(); // previous, current
    public static readonly GameEvent<CarSimulator?> ON_SELF_REBORN_EXIT_WATCH_MODE = new();
    public static readonly GameEvent<Waypoint> CREATE_WAYPOINT_UI = new();
    public static readonly GameEvent<Waypoint> DESTROY_WAYPOINT_UI = new();
    public static readonly GameEvent<BornInfoModelData> UPDATE_SELECT_BORN = new();
    public static readonly GameEvent<bool, (int Team, int Index, int Uid, QuickMessageId Message, string Extra)> SHOW_QUICK_MESSAGE = new(); // isSelf, message
    public static readonly GameEvent<QuickMessageId> QUICK_MESSAGE_FROM_RESPOND = new();
    public static readonly GameEvent<IPkData> SHOW_TEAMPK_BANNER = new();
    public static readonly GameEvent<CheckData<int>> SHOW_TEAMPK_FREINDJOIN = new(); // unheard
    public static readonly GameEvent<IPkData> SHOW_TEAMPK_MEJOIN = new();
    public static readonly GameEvent<IPkData, PKPlayerModelData> SHOW_TEAMPK_ARRIVE = new(); // duel, player; unheard
    public static readonly GameEvent<IPkData, PKPlayerModelData> SHOW_TEAMPK_OVER = new(); // duel, player
    public static readonly GameEvent<OpaqueActionModel.TeamFinalOverEventData> SHOW_TEAM_FINAL_OVER = new();
    public static readonly GameEvent<PlayerModelData, PlayerModelData> SHOW_PK_BANNER = new(); // self, other
    public static readonly GameEvent<IPkData, PlayerModelData, bool> SHOW_PK_FINISH = new(); // duel, self, playsFinish
    public static readonly GameEvent<PKRewardInfoV2ModelData> SHOW_PK_REWARD = new();
    public static readonly GameEvent<PlayerModelData?, int, int> SHOW_PK_FAIL = new(); // opponent, rank, playerCount; unheard
    public static readonly GameEvent<OpaqueActionModel.SoloFinalOverEventData> SHOW_FINAL_OVER = new();
    public static readonly GameEvent<int, int> SHOW_CIRCLE_OUT_BY_CIRCLE = new(); // place or 0, places
    public static readonly GameEvent<Fate, int, int> SHOW_FATE = new(); // fate, place or 0, places
    public static readonly GameEvent<PlayerModelData> OTHER_PLAYER_OUT = new(); // not before the player's eyes
    public static readonly GameEvent<AirdropInfoModelData, AirdropItem> SHOW_MINIMAP_AIRDROP_ICON = new(); // model, crate
    public static readonly GameEvent<AirdropInfoModelData, AirdropItem> SHOW_MINIMAP_AIRDROP_START_ICON = new(); // model, crate
    public static readonly GameEvent<IPkData?> UpdatePlayerMinimapPkDest = new();
    public static readonly GameEvent<IPkData> TeammateDuelInfoUpdate = new(); // unheard
    public static readonly GameEvent<IPkData> OtherPkStateChange = new();
    public static readonly GameEvent<bool, ICar> ON_ENEMY_MINIMAP_ITEM_CHANGE = new(); // active, car
    public static readonly GameEvent<OpaqueActionModel.DuelRequestData> REQ_SUBMIT_DUEL_RESULT = new();
    public static readonly GameEvent<GameBaseController.SearchAIBornPosParams> PREPARE_BIND_AI = new();
    public static readonly GameEvent<GameTipType, List<string>> CommonGameTip = new("UI_CommonGameTip"); // style, texts
    public static readonly GameEvent<PlayerModelData> RegisterMiniMapPoint = UI_RegisterMiniMapPoint;
    public static readonly GameEvent<PlayerModelData> UnregisterMiniMapPoint = UI_UnregisterMiniMapPoint;
}
