using Tovan.Core;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The players of free roam: nobody hides, and one of them can be marked.</summary>
public sealed class FreeRoamMinimapControler : TracedPlayersControler<FreeRoamPlayerMinimapItemManager, FreeRoamPlayerBigmapItemManager>
{
    private OtherPlayerMapItemBase? _lastMarkItem;

    public IReadOnlyDictionary<int, FreeRoamPlayerMinimapItemManager> FreeRoamPlayers => Icons;

    public override void OnEnable()
    {
        base.OnEnable();
        Registry.ListenWhileEnabled(UIEventName.MiniMapShowNameChange, OnMiniMapShowNameChange);
    }

    public override void OnDisable() => ClearMarkPlayer();

    public override void UpdateIntervalS()
    {
        if (SelfPlayer is not null)
        {
            foreach (int uid in Icons.Keys)
            {
                SetEnemyPlayerMinimapActive(uid, isShown: true);
            }
        }
    }

    public override void MarkPlayerByUid(int uid)
    {
        if (BigIcons.TryGetValue(uid, out FreeRoamPlayerBigmapItemManager? icon))
        {
            MarkPlayer(icon);
        }
    }

    public override void MarkPlayer(OtherPlayerMapItemBase? icon)
    {
        ClearMarkPlayer();
        if (icon is not null)
        {
            _lastMarkItem = icon;
            icon.BeMarked();
            IconOf(icon.GetUid())?.BeMarked();
        }
    }

    public void ClearMarkPlayer()
    {
        if (_lastMarkItem is { IsDestroyed: false } icon)
        {
            icon.UnMarked();
            IconOf(icon.GetUid())?.UnMarked();
        }

        _lastMarkItem = null;
    }

    public override void RemoveOtherPlayer(int uid)
    {
        if (_lastMarkItem?.GetUid() == uid)
        {
            ClearMarkPlayer();
        }

        base.RemoveOtherPlayer(uid);
    }

    protected override EOtherPlayerMinimapItemState? DuelLook(int uid) =>
        DataUtils.CurPlayerData?.InPK() == true ? EOtherPlayerMinimapItemState.PkingWithSelf : null;

    private void OnMiniMapShowNameChange()
    {
        foreach (FreeRoamPlayerBigmapItemManager icon in BigIcons.Values)
        {
            if (icon)
            {
                icon.SetPlayerName();
            }
        }
    }
}
