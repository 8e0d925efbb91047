using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Icons of players who are no team mates. Whoever is traced cannot hide.</summary>
public abstract class TracedPlayersControler<TMinimap, TBigmap> : MinimapControler
    where TMinimap : OtherPlayerMapItemBase
    where TBigmap : OtherPlayerMapItemBase
{
    private readonly HashSet<int> _traceUids = [];

    /// <summary>How many traces in range have found the player.</summary>
    private readonly Dictionary<int, int> _rangeTraceUids = [];

    /// <summary>By uid.</summary>
    protected Dictionary<int, TMinimap> Icons { get; } = [];

    protected Dictionary<int, TBigmap> BigIcons { get; } = [];

    public override void OnEnable()
    {
        Registry.ListenWhileEnabled(EventName.UI_UpdatePlayerState, OnUpdatePlayerState);
        Registry.ListenWhileEnabled(EventName.Buff_Trace_Add, OnBuffTraceAdd);
        Registry.ListenWhileEnabled(EventName.Buff_Trace_Remove, OnBuffTraceRemove);
        Registry.ListenWhileEnabled(EventName.Buff_Range_Trace_Add, OnBuffRangeTraceAdd);
        Registry.ListenWhileEnabled(EventName.Buff_Range_Trace_Remove, OnBuffRangeTraceRemove);
        Registry.ListenWhileEnabled(EventName.RemoveOtherPlayer, RemoveOtherPlayer);
        Registry.ListenWhileEnabled(GameplayEvent.CreateMinimapCamera, OnCreateMinimapCamera);
    }

    public override void AddMinimapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        if (Add(Icons, minimapItem, uid) is { } icon)
        {
            icon.SetCamera(MinimapCamera);

            // Who comes back into a match meets players amid their duels.
            if (DataUtils.GetPlayer(uid) is { } player)
            {
                OnUpdatePlayerState(uid, player.CharacterState);
            }
        }
    }

    public override void AddBigmapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed) => Add(BigIcons, minimapItem, uid);

    public bool TryGetEnemyMinimapItem(int uid, out TMinimap? icon) => Icons.TryGetValue(uid, out icon);

    public bool TryGetEnemyBigmap(int uid, out TBigmap? icon) => BigIcons.TryGetValue(uid, out icon);

    public bool IsPlayerBeTracing(int uid) => _traceUids.Contains(uid) || _rangeTraceUids.ContainsKey(uid);

    /// <summary>A traced player stays in view.</summary>
    public void SetEnemyPlayerMinimapActive(int uid, bool isShown)
    {
        if (isShown || !IsPlayerBeTracing(uid))
        {
            Switch(Icons.GetValueOrDefault(uid), isShown);
        }
    }

    public virtual void RemoveOtherPlayer(int uid)
    {
        SetEnemyPlayerMinimapActive(uid, isShown: false);
        Icons.Remove(uid);
        BigIcons.Remove(uid);
    }

    /// <summary>Of a player who races in a duel; null where he keeps his look.</summary>
    protected abstract EOtherPlayerMinimapItemState? DuelLook(int uid);

    protected void OnUpdatePlayerState(int uid, int state)
    {
        if (IconOf(uid) is not { } icon || (SelfPlayer is null && CarManager.Instance?.Watching.WatchCar is null))
        {
            return;
        }

        EOtherPlayerMinimapItemState? look = (CharacterState)state switch
        {
            CharacterState.CharacterStateNewChallenger or CharacterState.CharacterStatePkWinner or CharacterState.CharacterStateNewCar => EOtherPlayerMinimapItemState.NonPkable,
            CharacterState.CharacterStatePkRunning => DuelLook(uid),
            CharacterState.CharacterStateFinalDuel => EOtherPlayerMinimapItemState.PkingWithSelf,
            CharacterState.CharacterStateEliminated => null,
            _ => EOtherPlayerMinimapItemState.Normal,
        };
        if (look is { } shown)
        {
            icon.SetState(shown);
        }
    }

    protected TMinimap? IconOf(int uid) => Icons.GetValueOrDefault(uid) is { IsDestroyed: false } icon ? icon : null;

    /// <summary>Null for a player who has one already.</summary>
    private static T? Add<T>(Dictionary<int, T> icons, Component item, int uid) where T : OtherPlayerMapItemBase
    {
        // The old car has taken its icon with it.
        if (item is not T icon || icons.GetValueOrDefault(uid) is { IsDestroyed: false })
        {
            return null;
        }

        icon.SetUid(uid);
        icon.DoActive();
        icons[uid] = icon;
        return icon;
    }

    private void OnBuffTraceAdd(int uid)
    {
        _traceUids.Add(uid);
        IconOf(uid)?.SetTrace();
    }

    private void OnBuffTraceRemove(int uid)
    {
        _traceUids.Remove(uid);
        SetPlayerUnTraceState(uid);
    }

    private void OnBuffRangeTraceAdd(int[] uids)
    {
        foreach (int uid in uids)
        {
            int count = _rangeTraceUids.GetValueOrDefault(uid);
            _rangeTraceUids[uid] = count + 1;
            if (count == 0)
            {
                IconOf(uid)?.SetTrace();
            }
        }
    }

    private void OnBuffRangeTraceRemove(int[] uids)
    {
        foreach (int uid in uids)
        {
            if (!_rangeTraceUids.TryGetValue(uid, out int count))
            {
                continue;
            }

            if (count > 1)
            {
                _rangeTraceUids[uid] = count - 1;
                continue;
            }

            _rangeTraceUids.Remove(uid);
            SetPlayerUnTraceState(uid);
        }
    }

    /// <summary>Whoever is slow or far away vanishes at once, before his plain look could be seen.</summary>
    private void SetPlayerUnTraceState(int uid)
    {
        if (!IsPlayerBeTracing(uid) && IconOf(uid) is { } icon)
        {
            UpdateIntervalS();
            icon.SetUnTrace();
        }
    }

    private void OnCreateMinimapCamera(MinimapCamera camera)
    {
        foreach (TMinimap icon in Icons.Values)
        {
            if (icon)
            {
                icon.SetCamera(camera);
            }
        }
    }
}
