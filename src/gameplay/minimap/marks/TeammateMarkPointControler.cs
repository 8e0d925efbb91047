using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>What team mates have marked. During the own race all of it is hidden.</summary>
public sealed class TeammateMarkPointControler : MinimapControler
{
    private readonly TeamMarks _goals = new();
    private readonly TeamMarks _shops = new();
    private readonly TeamMarks _airdrops = new();
    private bool isPking;

    public override void OnEnable()
    {
        Registry.ListenWhileEnabled(EventName.TeammateFlagUpdate, OnTeammateFlagUpdate);
        Registry.ListenWhileEnabled(EventName.MarkPointStateUpdate, OnMarkPointStateUpdate);
        Registry.ListenWhileEnabled(GameplayEvent.CreateMinimapCamera, OnCreateMinimapCamera);
        Registry.ListenWhileEnabled(GameplayEvent.UI_ShowDuelDestination, OnShowDuelDestination);
        Registry.ListenWhileEnabled(GameplayEvent.UI_HideDuelDestination, OnHideDuelDestination);
        Registry.ListenWhileEnabled(GameplayEvent.ON_WATCH_PLAYER_CHANGED, OnWatchPlayerChanged);
    }

    public override void AddMinimapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        Adopt(minimapItem);
        MarksOf(subType)?.Small[uid] = (MinimapItem)minimapItem;
    }

    public override void AddBigmapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        Adopt(minimapItem);
        MarksOf(subType)?.Big[uid] = (MinimapItem)minimapItem;
    }

    /// <summary>Which shop a mark stands at; 0 for none.</summary>
    public int GetShopMarkId(MinimapItem minimapItem, bool bigMap) => _shops.MarkedBy(minimapItem, bigMap);

    public int GetAirDropMarkId(MinimapItem minimapItem, bool bigMap) => _airdrops.MarkedBy(minimapItem, bigMap);

    private static bool ConcernsSelf(IPkData duel) => DataUtils.CurPlayerData is { } self && (duel.ContainsUid(self.Uid) || duel.InvolvesUid(self.Uid));

    private TeamMarks? MarksOf(EMinimapItemSubType subType) => subType switch
    {
        EMinimapItemSubType.TeammateMarkPointCustomDes => _goals,
        EMinimapItemSubType.TeammateMarkPointShop => _shops,
        EMinimapItemSubType.TeammateMarkPointAirdrop => _airdrops,
        _ => null,
    };

    private void OnTeammateFlagUpdate(List<int> changes)
    {
        if (isPking || Team.PlayManager.Ins?.data is not { } team)
        {
            return;
        }

        foreach (int uid in changes)
        {
            if (!team.TeammateSightDatas.TryGetValue(uid, out SightDataModelData? seen))
            {
                continue;
            }

            FlagDataModelData? last = null;
            foreach (FlagDataModelData flag in seen.PrivateData.FlagList)
            {
                last = flag.FlagType == (int)EMarkPointType.Custom ? flag : last;
            }

            _goals.Show(uid, 0, last?.Pos.ToVector3());
        }
    }

    private void OnMarkPointStateUpdate()
    {
        UpdateShopState();
        UpdateAirDropState();
    }

    private void UpdateShopState()
    {
        if (DataUtils.shops is { } shops)
        {
            Update(_shops, EMarkPointType.Shop, shops.OriginDatas.Keys);
        }
    }

    private void UpdateAirDropState() => Update(_airdrops, EMarkPointType.Airdrop, Registry.GetMinimapControler<AirdropsControler>()?.AirDropIds ?? []);

    private void Update(TeamMarks marks, EMarkPointType kind, IEnumerable<int> things)
    {
        if (isPking || marks.Small.Count == 0)
        {
            return;
        }

        marks.HideAll();
        foreach (int thing in things)
        {
            if (Registry.GetMarkInfo(kind, thing) is (> 0 and int uid, { } mark))
            {
                marks.Show(uid, thing, mark.Pos);
            }
        }
    }

    private void OnShowDuelDestination(IPkData duel)
    {
        if (ConcernsSelf(duel))
        {
            isPking = true;
            _goals.HideAll();
            _shops.HideAll();
            _airdrops.HideAll();
        }
    }

    private void OnHideDuelDestination(IPkData duel)
    {
        if (ConcernsSelf(duel))
        {
            ShowAgain();
        }
    }

    /// <summary>The race that hid the marks may have been that of somebody who is no longer watched.</summary>
    private void OnWatchPlayerChanged(CarSimulator? previous, CarSimulator? current) => ShowAgain();

    private void ShowAgain()
    {
        isPking = DataUtils.CurPlayerData?.InPK() == true;
        OnMarkPointStateUpdate();
        OnTeammateFlagUpdate([.. _goals.Small.Keys]);
    }

    private void OnCreateMinimapCamera(MinimapCamera camera)
    {
        foreach (TeamMarks marks in (ReadOnlySpan<TeamMarks>)[_goals, _shops, _airdrops])
        {
            foreach (MinimapItem item in marks.Small.Values)
            {
                item.Camera = camera;
            }
        }
    }

    /// <summary>One mark of a kind for each team mate.</summary>
    private sealed class TeamMarks
    {
        private readonly Dictionary<int, int> _marked = [];

        /// <summary>By uid.</summary>
        public Dictionary<int, MinimapItem> Small { get; } = [];

        public Dictionary<int, MinimapItem> Big { get; } = [];

        /// <param name="place">None hides it.</param>
        public void Show(int uid, int thing, System.Numerics.Vector3? place)
        {
            _marked[uid] = thing;
            foreach (Dictionary<int, MinimapItem> items in (ReadOnlySpan<Dictionary<int, MinimapItem>>)[Small, Big])
            {
                if (items.GetValueOrDefault(uid) is { IsDestroyed: false } item)
                {
                    item.Transform.Position = place ?? item.Transform.Position;
                    item.SceneObject.SetActive(place is not null);
                }
            }
        }

        public void HideAll()
        {
            _marked.Clear();
            foreach (MinimapItem item in Small.Values)
            {
                Switch(item, false);
            }

            foreach (MinimapItem item in Big.Values)
            {
                Switch(item, false);
            }
        }

        public int MarkedBy(MinimapItem item, bool isBig)
        {
            foreach ((int uid, MinimapItem mark) in isBig ? Big : Small)
            {
                if (mark.ItemId == item.ItemId)
                {
                    return _marked.GetValueOrDefault(uid);
                }
            }

            return 0;
        }
    }
}
