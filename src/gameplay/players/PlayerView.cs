using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One player in the world.</summary>
public abstract class PlayerView : BaseView<PlayerModelData, Player>
{
    public bool IsOut => bindDataObject?.IsOut() == true;

    public int Uid() => bindDataObject!.Uid;

    public int Team() => bindDataObject!.Team;

    public Pid Pid() => bindDataObject!.Pid;

    public PlayerModelData Data() => bindDataObject!;

    /// <summary>None as long as it is not loaded.</summary>
    public virtual ICar? Car() => null;

    /// <summary>Where the player's car is; without one, where the server says.</summary>
    public virtual Vector3 Pos() => NetPos();

    public Vector3 NetPos() => bindDataObject!.Position.Position.ToVector3();

    public bool IsAlive() => bindDataObject!.IsAlive();

    public override void OnInit(PlayerModelData? data)
    {
        base.OnInit(data);
        if (data is null)
        {
            return;
        }

        data.AliveState.RegisterEvent(OnAliveStateChange);
        data.Rank.RegisterEvent(OnRankChange);
        CarManager.Instance?.AddPlayerView(this);
    }

    public override void OnRemove()
    {
        if (bindDataObject is { } data)
        {
            data.AliveState.RemoveEvent(OnAliveStateChange);
            data.Rank.RemoveEvent(OnRankChange);
            CarManager.Instance?.RemovePlayerView(this);
        }

        base.OnRemove();
    }

    public virtual GameTask OnPlayerOut() => GameTask.Completed;

    public virtual void OnPlayerReborn()
    {
    }

    /// <summary>Makes the player's marks on the maps.</summary>
    public virtual GameTask LoadMinimap(Transform parent) => GameTask.Completed;

    /// <summary>Reports where the car is, if this step is one of those in which it does.</summary>
    public virtual void TrySendPosInfo(int selfUid, int updateCounter)
    {
    }

    /// <summary>Reports at once.</summary>
    public virtual void TrySendPosInfo(int selfUid)
    {
    }

    protected bool IsBeingWatched() => CarManager.Instance?.IsThePlayerBeingWatched(Pid()) == true;

    protected virtual void OnRankChange(int preRank, int curRank)
    {
    }

    private void OnAliveStateChange(int pre, int cur)
    {
        if (cur == (int)AliveState.AliveStateEliminated)
        {
            OnPlayerOut().Forget();
        }
        else if (pre == (int)AliveState.AliveStateEliminated)
        {
            OnPlayerReborn();
        }
    }
}
