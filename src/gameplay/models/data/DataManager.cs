using Tovan.Core.Pool;
using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Network;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamePlay;

/// <summary>All data of one match. It brings the models up to date with each message of the state; <see cref="CheckDataUpdate"/> then tells the views.</summary>
public partial class DataManager : DataManager<Game>
{
    public bool PlayersInSightChanged;
    public bool PlayersDataChanged;

    private static readonly Comparison<int> s_highestFirst = SortPKRankScore;

    private readonly Dictionary<int, UserInfo> _userInfos = [];
    private bool isFirstUpdate;
    private PrivatePlayerDataModelData? _watchPlayerData;

    public CompareList<PlayerModelData, Player> players { get; } = new();

    public CompareList<AirdropInfoModelData, AirdropInfo> airdropDatas { get; } = new();

    public CompareList<PKMatchInfoModelData, PKMatchInfo> duelInfos { get; } = new();

    /// <summary>The cars on offer after duels.</summary>
    public CompareList<PKRewardInfoV2ModelData, PKRewardInfoV2> selectInfos { get; } = new();

    public CompareList<ShopInfoModelData, ShopInfo> shops { get; } = new();

    public CompareList<BuffInfoModelData, BuffInfo> buffInfos { get; } = new();

    // Each is null until the match has one.
    public DeadZoneInfoModelData? circleData { get; private set; }

    public ConfigForClientModelData? configData { get; protected set; }

    public CarPackData? carPackData { get; private set; }

    public NeutralData? neutralData { get; private set; }

    public BornInfoModelData? bornData { get; private set; }

    public FinalDuelInfoModelData? finalDuelData { get; private set; }

    /// <summary>Server time in milliseconds.</summary>
    public long CreateTimestampMs { get; private set; }

    public int Rid { get; private set; }

    public string GameId { get; private set; } = "";

    public GameMode GameMode { get; private set; }

    public int AliveCount { get; private set; }

    public long CarPackRandomSeed { get; private set; }

    public long NeutralRandomSeed { get; private set; }

    public PlayerModelData? MyData { get; protected set; }

    public PKMatchInfoModelData? MyDuelData { get; private set; }

    public PKMatchInfoModelData? MyWatchDuelData { get; private set; }

    public Dictionary<int, PlayerModelData> PlayerDatas { get; } = [];

    public Dictionary<Pid, PlayerModelData> PidDatas { get; } = [];

    /// <summary>Those whose cars the server shows, and the one who is watched.</summary>
    public HashSet<int> PlayersInSight { get; } = [];

    public PrivatePlayerDataModelData? WatchPlayerData
    {
        get => _watchPlayerData;
        set
        {
            MyWatchDuelData = value is null ? null : DuelOf(value.Uid);
            _watchPlayerData = value;
        }
    }

    /// <summary>The players' profiles by uid. What is set is copied, and given to those who are there.</summary>
    public Dictionary<int, UserInfo> UserInfos
    {
        get => _userInfos;
        set
        {
            _userInfos.Clear();
            foreach ((int uid, UserInfo info) in value)
            {
                _userInfos[uid] = info;
                if (PlayerDatas.TryGetValue(uid, out PlayerModelData? player))
                {
                    player.UserInfo = info;
                }
            }
        }
    }

    public static int SortPKRankScore(int a, int b) => b.CompareTo(a);

    public override void OnInit()
    {
        players.AddOnNewData(OnNewPlayer);
        players.Setup(
            static message => message.Uid,
            player => CreateObjectEvent?.Invoke(DataType.Player, player, player.Uid),
            OnPlayerGone);
        duelInfos.Setup(static message => message.Id, OnNewDuel, OnDuelGone);
        Announce(airdropDatas, DataType.AirdropInfo, static message => message.Id, static model => model.Id);
        Announce(selectInfos, DataType.SelectInfo, static message => message.Id, static model => model.Id);
        Announce(shops, DataType.ShopInfo, static message => message.Index, static model => model.Index);
        Announce(buffInfos, DataType.BuffInfo, static message => message.BuffType, static model => model.BuffType);
    }

    /// <summary>Takes the state after a message has been written into it; the marks in it tell which parts to read.</summary>
    public override void UpdateGameInfo(Game? gameInfo)
    {
        if (gameInfo is null)
        {
            return;
        }

        if (gameInfo.GameData is not null && NetworkUtil.CheckFieldDirty(gameInfo, (int)GameRepIndex.Game_GameData))
        {
            OnCommonDataUpdate(gameInfo);
        }

        if (NetworkUtil.CheckFieldDirty(gameInfo, (int)GameRepIndex.Game_PrivateDataMap))
        {
            OnPrivateDataUpdate(gameInfo);
            PlayersDataChanged = true;
        }
    }

    /// <summary>The views of all that was there are made.</summary>
    public virtual void OnAfterSyncView()
    {
    }

    public int CountOnAlivePlayer(IReadOnlyList<Player> list)
    {
        int count = 0;
        for (int i = 0; i < list.Count; i++)
        {
            count += list[i].AliveState == (int)AliveState.AliveStateAlive ? 1 : 0;
        }

        return count;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        circleData = null;
        carPackData = null;
        neutralData = null;
        bornData = null;
        finalDuelData = null;
        PlayerDatas.Clear();
        PidDatas.Clear();
        players.Clear();
        airdropDatas.Clear();
        duelInfos.Clear();
        selectInfos.Clear();
        shops.Clear();
        buffInfos.Clear();
    }

    protected virtual void OnCommonDataUpdate(Game game)
    {
        GameData data = game.GameData;
        if (data.Rid != Rid || data.CreateTimestampMs != CreateTimestampMs)
        {
            Rid = data.Rid;
            CreateTimestampMs = data.CreateTimestampMs;
            GameId = $"{Rid}_{CreateTimestampMs}";
        }

        GameMode = (GameMode)data.GameMode;
        CarPackRandomSeed = data.CarPackRandSeed;
        NeutralRandomSeed = data.NeutralRandSeed;
        stateStartTimestamp = data.StateStartTimestampMs;
        AliveCount = CountOnAlivePlayer(data.Players);
        if (IsDirty(data, GameDataRepIndex.GameData_DeadZone))
        {
            circleData = UpdateObject(DataType.Circle, circleData, data.DeadZone, needView: true);
        }

        if (IsDirty(data, GameDataRepIndex.GameData_ClientConfig))
        {
            configData = UpdateObject(DataType.Config, configData, data.ClientConfig, needView: false);
            SortRankScores();
        }

        if (IsDirty(data, GameDataRepIndex.GameData_CarPackStateList))
        {
            if (carPackData is null)
            {
                carPackData = new CarPackData();
                CreateObjectEvent?.Invoke(DataType.CarPackInfo, carPackData, carPackData.GetDataID());
            }

            carPackData.UpdateState(data.CarPackStateList);
        }

        if (IsDirty(data, GameDataRepIndex.GameData_NeutralStateList))
        {
            if (neutralData is null)
            {
                neutralData = new NeutralData();
                CreateObjectEvent?.Invoke(DataType.Neutral, neutralData, neutralData.GetDataID());
            }

            neutralData.Update(data.NeutralStateList);
        }

        if (IsDirty(data, GameDataRepIndex.GameData_Born))
        {
            bornData = UpdateObject(DataType.Born, bornData, data.Born, needView: true);
        }

        if (IsDirty(data, GameDataRepIndex.GameData_Players))
        {
            UpdateDatas(players, data.Players);
            PlayersDataChanged = true;
        }

        if (IsDirty(data, GameDataRepIndex.GameData_Airdrop))
        {
            UpdateDatas(airdropDatas, data.Airdrop);
        }

        if (IsDirty(data, GameDataRepIndex.GameData_PK) && data.PK is { } duels)
        {
            if (NetworkUtil.CheckFieldDirty(duels, (int)PKInfoRepIndex.PKInfo_MatchList))
            {
                UpdateDatas(duelInfos, duels.MatchList);

                // Who joins a running duel is in it, too.
                if (MyData is { } self && MyDuelData?.ContainsUid(self.Uid) != true)
                {
                    MyDuelData = DuelOf(self.Uid);
                }
            }

            if (NetworkUtil.CheckFieldDirty(duels, (int)PKInfoRepIndex.PKInfo_RewardListV2))
            {
                UpdateDatas(selectInfos, duels.RewardListV2);
            }
        }

        if (IsDirty(data, GameDataRepIndex.GameData_FinalDuel))
        {
            finalDuelData = UpdateObject(DataType.FinalDuel, finalDuelData, data.FinalDuel, needView: true);
        }

        UpdateGameState(data.State, data.StateEndTimestampMs);
    }

    protected virtual void OnPrivateDataUpdate(Game game)
    {
        PrivateData? data = game.PrivateDataMap;
        if (NetworkUtil.CheckFieldDirty(data, (int)PrivateDataRepIndex.PrivateData_WatchTargetData))
        {
            OnWatchTargetDataUpdate(game);
        }

        if (NetworkUtil.CheckFieldDirty(data, (int)PrivateDataRepIndex.PrivateData_PlayerData))
        {
            OnSelfPrivateDataUpdate(game);
        }

        if (NetworkUtil.CheckFieldDirty(data, (int)PrivateDataRepIndex.PrivateData_PlayersInSight))
        {
            OnOtherPrivateDataUpdate(game);
        }
    }

    protected virtual void OnSelfPrivateDataUpdate(Game game)
    {
        PrivatePlayerData? own = game.PrivateDataMap.PlayerData;
        if (own is null || MyData is null)
        {
            return;
        }

        // Loading the model wipes the marks.
        bool shopsChanged = !isFirstUpdate || NetworkUtil.CheckFieldDirty(own, (int)PrivatePlayerDataRepIndex.PrivatePlayerData_ShopList);
        bool buffsChanged = !isFirstUpdate || NetworkUtil.CheckFieldDirty(own, (int)PrivatePlayerDataRepIndex.PrivatePlayerData_BuffList);
        MyData.PlayerPrivateData = UpdateObject(DataType.NoView, MyData.PlayerPrivateData, own, needView: false)!;
        isFirstUpdate = true;
        if (shopsChanged)
        {
            UpdateDatas(shops, own.ShopList);
        }

        if (buffsChanged)
        {
            UpdateDatas(buffInfos, own.BuffList);
        }
    }

    /// <summary>The players whose cars are in sight.</summary>
    protected virtual void OnOtherPrivateDataUpdate(Game game)
    {
        IDictionary<int, SightData> sight = game.PrivateDataMap.PlayersInSight;
        using Engine.PooledObject<HashSet<int>> handle = FastHashSetPool<int>.Get(out HashSet<int> seen);

        // SPEED: going over the players instead of the map needs no enumerator on the heap.
        foreach ((int uid, PlayerModelData player) in PlayerDatas)
        {
            if (sight.TryGetValue(uid, out SightData? data))
            {
                seen.Add(uid);
                OnSight(player, data);
            }
        }

        if (seen.Count < sight.Count)
        {
            seen.UnionWith(sight.Keys);
        }

        if (WatchPlayerData is not null)
        {
            seen.Add(WatchPlayerData.Uid);
        }

        if (!SetEquals(seen, PlayersInSight))
        {
            PlayersInSightChanged = true;
            PlayersInSight.Clear();
            PlayersInSight.UnionWith(seen);
        }
    }

    /// <summary>The server has news of a player in sight.</summary>
    protected virtual void OnSight(PlayerModelData player, SightData sight) =>
        player.PlayerPrivateData = UpdateObject(DataType.NoView, player.PlayerPrivateData, sight.PrivateData, needView: false)!;

    protected virtual void OnWatchTargetDataUpdate(Game game)
    {
        PrivatePlayerData? watched = game.PrivateDataMap.WatchTargetData;
        if (watched is null || watched.Uid == 0)
        {
            WatchPlayerData = null;
        }
        else if (PlayerDatas.TryGetValue(watched.Uid, out PlayerModelData? player))
        {
            player.PlayerPrivateData = UpdateObject(DataType.NoView, player.PlayerPrivateData, watched, needView: false)!;
            if (WatchPlayerData?.Uid.Value != watched.Uid && PlayersInSight.Add(watched.Uid))
            {
                PlayersInSightChanged = true;
            }

            WatchPlayerData = player.PlayerPrivateData;
        }
    }

    private static bool IsDirty(GameData data, GameDataRepIndex field) => NetworkUtil.CheckFieldDirty(data, (int)field);

    private void Announce<TModel, TMessage>(CompareList<TModel, TMessage> list, int dataType, Func<TMessage, int> idOfMessage, Func<TModel, int> idOfModel)
        where TModel : class, IBaseObject, new()
        where TMessage : class, Google.Protobuf.IMessage =>
        list.Setup(
            idOfMessage,
            model => CreateObjectEvent?.Invoke(dataType, model, idOfModel(model)),
            model => RemoveObjectEvent?.Invoke(dataType, model, idOfModel(model)));

    private void OnNewPlayer(PlayerModelData player)
    {
        // Who has left and come back since the last frame, or while the world was loading, is still there as he was.
        PlayerDatas[player.Uid] = player;
        PidDatas[player.Pid] = player;
        if (player.Uid == SelfUid)
        {
            MyData = player;
            player.IsSelf = true;
        }

        if (_userInfos.TryGetValue(player.Uid, out UserInfo? info))
        {
            player.UserInfo = info;
        }
    }

    private void OnPlayerGone(PlayerModelData player)
    {
        if (PlayerDatas.GetValueOrDefault(player.Uid) == player)
        {
            PlayerDatas.Remove(player.Uid);
        }

        if (PidDatas.GetValueOrDefault(player.Pid) == player)
        {
            PidDatas.Remove(player.Pid);
        }

        RemoveObjectEvent?.Invoke(DataType.Player, player, player.Uid);
    }

    private void OnNewDuel(PKMatchInfoModelData duel)
    {
        if (MyData is not null && duel.ContainsUid(MyData.Uid))
        {
            MyDuelData = duel;
        }

        if (WatchPlayerData is not null && duel.ContainsUid(WatchPlayerData.Uid))
        {
            MyWatchDuelData = duel;
        }

        CreateObjectEvent?.Invoke(DataType.DuelInfo, duel, duel.Id);
    }

    private void OnDuelGone(PKMatchInfoModelData duel)
    {
        if (MyDuelData == duel)
        {
            MyDuelData = null;
        }

        if (MyWatchDuelData == duel)
        {
            MyWatchDuelData = null;
        }

        RemoveObjectEvent?.Invoke(DataType.DuelInfo, duel, duel.Id);
    }

    private PKMatchInfoModelData? DuelOf(int uid)
    {
        foreach (PKMatchInfoModelData duel in duelInfos.OriginDatas.Values)
        {
            if (duel.ContainsUid(uid))
            {
                return duel;
            }
        }

        return null;
    }

    /// <summary>Readers look points up by place, so the most come first.</summary>
    private void SortRankScores()
    {
        if (configData is null)
        {
            return;
        }

        foreach (ConfigForClientPKRankScoreModelData row in configData.PKRankScoreFin)
        {
            Sort(row.RankScore);
        }

        foreach (ConfigForClientPKRankScoreModelData row in configData.PKRankScoreUnFin)
        {
            Sort(row.RankScore);
        }

        Sort(configData.FinalDuelRankScoreFin);
        Sort(configData.FinalDuelRankScoreUnFin);
    }

    private static void Sort(ObservableList<int> scores)
    {
        List<int> sorted = [.. scores];
        sorted.Sort(s_highestFirst);
        for (int i = 0; i < sorted.Count; i++)
        {
            scores[i] = sorted[i];
        }
    }
}
