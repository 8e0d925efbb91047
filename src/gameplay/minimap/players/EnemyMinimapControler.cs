using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The opponents. Who drives slowly or is far away stays hidden, unless there are so few that they would not find each other.</summary>
public sealed class EnemyMinimapControler : TracedPlayersControler<EnemyPlayerMinimapItemManager, EnemyPlayerBigmapItemManager>
{
    private const float SlowSpeed = 5.56f;
    private const float SightSquared = 1000 * 1000;

    /// <summary>Drivers in the whole match, the player included.</summary>
    private const int Few = 3;

    private readonly HashSet<int> _slowStates = [];

    /// <summary>The team of whom the player watches; others mark them.</summary>
    private readonly HashSet<int> _watchUids = [];

    public IReadOnlyDictionary<int, EnemyPlayerMinimapItemManager> EnemyPlayers => Icons;

    public override void OnEnable()
    {
        base.OnEnable();
        Registry.ListenWhileEnabled(GameplayEvent.ON_WATCH_PLAYER_CHANGED, OnWatchPlayerChanged);
        Registry.ListenWhileEnabled(GameplayEvent.ON_SELF_REBORN_EXIT_WATCH_MODE, ShowAgain);
        Registry.ListenWhileEnabled(EventName.UpdateAIPlayerSpeed, OnUpdateAIPlayerSpeed);
        Registry.ListenWhileEnabled(GameplayEvent.UpdatePlayerPosition, OnUpdatePlayerPosition);
    }

    public override void AddMinimapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        base.AddMinimapItem(minimapItem, subType, uid, speed);
        SetSlow(uid, speed < SlowSpeed);
    }

    public override void UpdateIntervalS()
    {
        if (SelfPlayer is not { } self)
        {
            return;
        }

        CarSimulator? watched = CarManager.Instance?.Watching.WatchCar;
        Vector3 eye = watched is { IsDestroyed: false } ? watched.Transform.Position : self.Transform.Position;
        foreach ((int uid, EnemyPlayerMinimapItemManager icon) in Icons)
        {
            if (icon)
            {
                SetEnemyPlayerMinimapActive(uid, IsSeen(uid, icon, watched, eye));
                if (AreFew)
                {
                    // The big map shows only who is traced.
                    icon.SetTrace();
                }
            }
        }
    }

    protected override EOtherPlayerMinimapItemState? DuelLook(int uid)
    {
        if (DataUtils.GetPlayer(uid) is not { } player || DataUtils.CurPlayerData is not { } self || (player.DuelTeam() != self.Team && player.Team != self.DuelTeam()))
        {
            return EOtherPlayerMinimapItemState.NonPkable;
        }

        return self.InPK() ? EOtherPlayerMinimapItemState.PkingWithSelf : EOtherPlayerMinimapItemState.PkingWithTeammate;
    }

    private static bool AreFew => DataUtils.PlayerDatas.Count <= Few;

    private bool IsSeen(int uid, EnemyPlayerMinimapItemManager icon, CarSimulator? watched, Vector3 eye)
    {
        if (DataUtils.GameMode == GameMode.FreeRoam)
        {
            return true;
        }

        if (_watchUids.Contains(uid))
        {
            return false;
        }

        if (AreFew || IsPlayerBeTracing(uid) || watched?.PlayerData?.Uid.Value == uid)
        {
            return true;
        }

        Vector3 away = icon.Transform.Position - eye;
        return (!_slowStates.Contains(uid) || icon.IsInPK()) && (away.X * away.X) + (away.Z * away.Z) <= SightSquared;
    }

    private void SetSlow(int uid, bool isSlow)
    {
        if (isSlow)
        {
            _slowStates.Add(uid);
        }
        else
        {
            _slowStates.Remove(uid);
        }
    }

    private void OnUpdateAIPlayerSpeed(int uid, float speed) => SetSlow(uid, speed < SlowSpeed);

    private void OnUpdatePlayerPosition(int uid, RemotePosition position) =>
        SetSlow(uid, position.Velocity.ToVector3().LengthSquared() < SelfPlayerControler.SlowSpeedSquared);

    private void OnWatchPlayerChanged(CarSimulator? previous, CarSimulator? current)
    {
        _watchUids.Clear();
        foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
        {
            if (previous?.PlayerData?.Team.Value == player.Team)
            {
                OnUpdatePlayerState(player.Uid, player.CharacterState);
            }

            if (current?.PlayerData?.Team.Value == player.Team)
            {
                _watchUids.Add(player.Uid);
            }
        }
    }

    private void ShowAgain(CarSimulator? watched)
    {
        if (watched?.PlayerData is { } player)
        {
            OnUpdatePlayerState(player.Uid, player.CharacterState);
        }
    }
}
