using System.Numerics;
using cfg;
using Qavi;
using QaviFramework;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The map on which a driver picks the cell he starts from. The server decides; the map shows what it has decided.</summary>
public partial class GameSelectBornPanel : IQaviOpen<long, BornInfoModelData>
{
    private const int WideCells = 10;
    private const int BattleCells = 6;
    private const int OuterCells = (WideCells - BattleCells) / 2;
    private const float ZoomStep = 0.2f;

    /// <summary>The square of the world that the map shows: its middle and its side, in metres.</summary>
    private static readonly Vector2 s_mapMiddle = new(-1920, 640);

    private const float MapSide = 6400;

    /// <summary>Cells are counted from the lower left.</summary>
    private static readonly (Key Key, int Column, int Row)[] s_arrows =
    [
        (Key.Left, -1, 0), (Key.Right, 1, 0), (Key.Down, 0, -1), (Key.Up, 0, 1),
        (Key.PadStickLeft, -1, 0), (Key.PadStickRight, 1, 0), (Key.PadStickDown, 0, -1), (Key.PadStickUp, 0, 1),
    ];

    private MapPointItem[] _mapPointItems = [];
    private SheetKeys _keys = null!;
    private TeammateSelectItem?[]? _teammateSelectItems;
    private bool _hasShops;
    private long _stateEndTimestamp;
    private int _shownTime = -1;

    /// <summary>By the server's numbers.</summary>
    public IReadOnlyList<MapPointItem> Cells => _mapPointItems;

    private static bool IsBattleMap => DataUtils.GameMode.ToMapId() == MapId.Desert_10x10_Formal;

    private static bool IsTeam => DataUtils.GameMode.IsTeam();

    public GameTask<bool> OnOpen(long endTimestamp, BornInfoModelData data)
    {
        _stateEndTimestamp = endTimestamp;
        if (SidesOf(data) is { } sides)
        {
            switch (DataUtils.MyData?.BornAreaType.Value)
            {
                case 1:
                    SetMyViewAsA(sides);
                    break;
                case 2:
                    SetMyViewAsB(sides);
                    break;
            }
        }

        if (!IsBattleMap)
        {
            SetOutSideDisable();
        }

        // Where the map shows the player, his seat's sign is.
        UIUtils.ShowTeamIndexIcon(OwnSign, DataUtils.MyData?.Index ?? 1, UIUtils.TeamIndexSpriteType.Teammate);
        OnUpdateSelectBorn(data);
        UpdateTeammateSelectItems();
        ShowShopPoints();
        return GameTask.FromResult(true);
    }

    internal void OnUpdateSelectBorn(BornInfoModelData data)
    {
        foreach (MapPointItem cell in _mapPointItems)
        {
            Clear(cell);
        }

        if (SidesOf(data) is not { } sides)
        {
            return;
        }

        int[] side = (DataUtils.MyData?.BornAreaType.Value == 2 ? sides.area_b : sides.area_a) ?? [];
        foreach (BornAreaInfoModelData area in data.AreaList)
        {
            if (area.InAreaUids.Count == 0 || !side.Contains(area.Idx) || CellAt(area.Idx) is not { } cell)
            {
                continue;
            }

            if (IsTeam)
            {
                SetTeamModeSelectInfo(area.InAreaUids, cell);
            }
            else
            {
                SetSoloModeSelectInfo(area.InAreaUids, cell);
            }
        }
    }

    protected override GameTask<bool> OnOpen(ParamVo param) =>
        param.Get<BornInfoModelData>(1) is { } data ? OnOpen(param.Get<long>(0), data) : OnOpen();

    protected override void Initialize()
    {
        _keys = OwnerGameObject.GetComponent<SheetKeys>()!;
        _keys.Keys = [.. s_arrows.Select(static arrow => arrow.Key)];
        ShopPointItem.SceneObject.SetActive(false);
        ZoomSlider.Changed.Add(MapRect.Parent!.GetComponent<EnhancedScrollRect>()!.ZoomTo);
        ZoomSlider.Value = 0;
        ShowMap();
        MakeCells();
        BtnClose.Clicked.Add(() => Hide().Forget());
        UITeammateFollowDialog.SetActive(false);
        UITeammateSelectItem.SetActive(false);
        this.Listen(GameplayEvent.UPDATE_SELECT_BORN, OnUpdateSelectBorn);
        this.Listen<int, int>(EventName.UPDATE_TEAMMATE_FOLLOW, OnUpdateTeammateFollow);
        this.Listen<int>(EventName.SHOW_TEAMMATE_INVITE_FOLLOW, OnShowTeammateInviteFollow);
        this.Listen<int, int>(EventName.SHOW_TEAMMATE_INVITE_FOLLOW_RESULT, OnShowTeammateInviteFollowResult);
    }

    protected override void OnUpdate(float dt)
    {
        float seconds = (_stateEndTimestamp - TimeUtil.GetServerTimestamp()) / 1000f;

        // Tenths of a second, but whole ones as long as there is more than one left.
        int time = seconds < 0 ? 0 : seconds < 1 ? (int)MathF.Round(seconds * 10) : (int)MathF.Round(seconds) * 100;
        if (time != _shownTime)
        {
            _shownTime = time;
            CountDown.Value = seconds < 0 ? "0" : FormattableString.Invariant(seconds < 1 ? $"{seconds:F1}" : (FormattableString)$"{seconds:F0}");
        }

        foreach ((Key key, int column, int row) in s_arrows)
        {
            if (_keys.WasPressed(key))
            {
                MoveChoice(column, row);
            }
        }
    }

    protected override void OnEventZoomAction(bool isZoomIn) => ZoomSlider.Value += isZoomIn ? ZoomStep : -ZoomStep;

    private static BornABConfig._BornABConfigData? SidesOf(BornInfoModelData data)
    {
        BornABConfig._BornABConfigData[]? all = Kernel.Inst.GetModule<IGameplayConfig>()?.BornABConfig(DataUtils.GameMode)?.born_pos_ab;
        return all is not null && (uint)data.ConfigId.Value < all.Length ? all[data.ConfigId] : null;
    }

    /// <summary>To the next cell in that direction which may be chosen; first to any of them.</summary>
    private void MoveChoice(int column, int row)
    {
        int side = IsBattleMap ? BattleCells : WideCells;
        int at = ChosenCell();
        if (at < 0)
        {
            Choose(Array.FindIndex(_mapPointItems, static cell => cell.toggle.IsInteractable));
            return;
        }

        for (int x = (at % side) + column, y = (at / side) + row; x >= 0 && x < side && y >= 0 && y < side; x += column, y += row)
        {
            if (_mapPointItems[(y * side) + x].toggle.IsInteractable)
            {
                Choose((y * side) + x);
                return;
            }
        }

        void Choose(int index)
        {
            if (index >= 0)
            {
                _mapPointItems[index].toggle.IsOn = true;
            }
        }
    }

    /// <summary>What the server lists: the player may have followed somebody there. Until it answers, what he has pressed.</summary>
    private int ChosenCell()
    {
        int self = Kernel.Inst.Account?.Uid ?? 0;
        int pressed = Array.FindIndex(_mapPointItems, static cell => cell.toggle.IsOn);
        return pressed >= 0 ? pressed : DataUtils.bornData?.AreaList.FirstOrDefault(area => area.InAreaUids.Contains(self))?.Idx ?? -1;
    }

    private static void Clear(MapPointItem cell)
    {
        cell.SetCount(0);
        cell.SetSelfSelected(false);
        cell.SetOtherSelected(false);
    }

    private MapPointItem? CellAt(int index) => (uint)index < _mapPointItems.Length ? _mapPointItems[index] : null;

    private RectTransform? MarkOf(int teamIndex) => teamIndex switch
    {
        1 => TsfTeammateMark1,
        2 => TsfTeammateMark2,
        3 => TsfTeammateMark3,
        4 => TsfTeammateMark4,
        _ => null,
    };

    private void ShowMap()
    {
        bool isArabic = Kernel.Inst.GetModule<ITranslateManager>()?.CurrentLanguage == LanguageName.arLanguageName;
        FullMap.Sprite = Kernel.Inst.Assets!.Load<Sprite>(DataUtils.GameMode.ToMapId().ResPath() + (isArabic ? "/Sprites/ui_big_map_ar.jpg" : "/Sprites/ui_big_map.jpg"));
    }

    private void MakeCells()
    {
        int count = IsBattleMap ? BattleCells : WideCells;
        GridLayout grid = MapPointItemParent.SceneObject.GetComponent<GridLayout>()!;
        grid.FixedColumns = count;
        grid.CellSize = new Vector2(MapRect.Width / count);
        _mapPointItems = new MapPointItem[count * count];
        for (int i = 0; i < _mapPointItems.Length; i++)
        {
            MapPointItem cell = QaviFactory.Instantiate<MapPointItem>(MapPointItemParent)!;
            cell.OwnerGameObject.Name = $"Item_{i}";
            cell.SetSize(grid.CellSize);
            _mapPointItems[i] = cell;
        }
    }

    private void SetMyViewAsA(BornABConfig._BornABConfigData config) => EnableOnly(config.area_a);

    private void SetMyViewAsB(BornABConfig._BornABConfigData config) => EnableOnly(config.area_b);

    /// <summary>The server refuses all other cells, also those that belong to nobody.</summary>
    private void EnableOnly(int[]? cells)
    {
        for (int i = 0; i < _mapPointItems.Length; i++)
        {
            _mapPointItems[i].SetEnable(cells?.Contains(i) == true);
        }
    }

    private void SetOutSideDisable()
    {
        for (int i = 0; i < _mapPointItems.Length; i++)
        {
            if (i / WideCells is < OuterCells or >= WideCells - OuterCells || i % WideCells is < OuterCells or >= WideCells - OuterCells)
            {
                _mapPointItems[i].SetEnable(false);
            }
        }
    }

    private void SetSoloModeSelectInfo(IReadOnlyCollection<int> selectInfos, MapPointItem item)
    {
        bool isSelfThere = selectInfos.Contains(Kernel.Inst.Account?.Uid ?? 0);
        if (isSelfThere)
        {
            item.SetTeammate(TsfTeammateMark1);
        }

        item.SetCount(selectInfos.Count);
        item.SetSelfSelected(isSelfThere);
        item.SetOtherSelected(!isSelfThere || selectInfos.Count != 1);
        item.UpdateTeammate();
    }

    private void SetTeamModeSelectInfo(IReadOnlyCollection<int> selectInfos, MapPointItem item)
    {
        bool hasOther = false;
        foreach (int uid in selectInfos)
        {
            if (DataUtils.GetPlayer(uid) is not { } player)
            {
                continue;
            }

            if (player.Team.Value != DataUtils.MyData?.Team.Value)
            {
                hasOther = true;
            }
            else if (MarkOf(player.Index) is { } mark)
            {
                item.SetTeammate(mark);
            }
        }

        item.SetCount(selectInfos.Count);
        item.SetOtherSelected(hasOther);
        item.UpdateTeammate();
    }

    private void UpdateTeammateSelectItems()
    {
        TeammateFollow.SceneObject.SetActive(IsTeam);
        if (!IsTeam || _teammateSelectItems is not null || DataUtils.SelfPlayerTeamSeats is not { } seats)
        {
            return;
        }

        _teammateSelectItems = new TeammateSelectItem?[seats.Count];
        foreach (int uid in seats)
        {
            if (DataUtils.GetPlayer(uid) is not { } player || player.Index < 1 || player.Index > seats.Count)
            {
                continue;
            }

            TeammateSelectItem row = QaviFactory.Instantiate<TeammateSelectItem>(Teammates)!;
            row.OwnerGameObject.Name = $"TeammateSelectItem_{player.Index}";
            row.SetPlayer(uid);
            _teammateSelectItems[player.Index - 1] = row;
        }
    }

    private void ShowShopPoints()
    {
        if (_hasShops || Kernel.Inst.GetModule<IGameplayConfig>()?.ShopPositions(DataUtils.GameMode)?.points is not { } shops)
        {
            return;
        }

        _hasShops = true;
        float width = FullMap.Rect.Width;
        foreach (var shop in shops)
        {
            Vector3 place = shop.position!.ToVector3();
            SceneObject mark = SceneObject.Instantiate(ShopPointItem.SceneObject, ShopPointItem.Parent);
            ((RectTransform)mark.Transform).AnchoredPosition = (new Vector2(place.X, place.Z) - s_mapMiddle) / MapSide * width;
            mark.SetActive(true);
        }
    }

    private void OnUpdateTeammateFollow(int team, int index)
    {
        if (team != DataUtils.MyData?.Team.Value || _teammateSelectItems is null)
        {
            return;
        }

        UITeammateFollowDialog.OnFollowing();
        foreach (TeammateSelectItem? row in _teammateSelectItems)
        {
            row?.UpdateTeammateFollow();
        }
    }

    private void OnShowTeammateInviteFollow(int senderUid)
    {
        if (!UITeammateFollowDialog.ActiveSelf)
        {
            UITeammateFollowDialog.SetActive(true);
            UITeammateFollowDialog.Set(senderUid);
            if (!ActiveSelf)
            {
                // Who is ready has closed the map. It comes back for the question alone.
                UITeammateFollowDialog.Answered = () => Hide().Forget();
                Show().Forget();
            }
        }
    }

    private void OnShowTeammateInviteFollowResult(int uid, int resultType)
    {
        GameTipType? style = (InviteFollowResultType)resultType switch
        {
            InviteFollowResultType.InviteFollowResultTypeAccept => GameTipType.TeammateAcceptFollow,
            InviteFollowResultType.InviteFollowResultTypeReject => GameTipType.TeammateRefuseFollow,
            InviteFollowResultType.InviteFollowResultTypeProcessing => GameTipType.TeammateFollowProcessing,
            _ => null,
        };
        if (style is { } shown)
        {
            Tip.Show(shown, RichText.Escape(DataUtils.GetPlayer(uid)?.Nickname ?? uid.ToString()));
        }
    }
}
