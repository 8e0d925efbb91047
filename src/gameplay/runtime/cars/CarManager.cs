using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>All cars of the match by seat, and the one that the player watches once he is out.</summary>
public class CarManager : Component
{
    private static CarManager? s_instance;

    /// <summary>None outside a match.</summary>
    public static CarManager? Instance
    {
        get => s_instance ? s_instance : null;
        protected set => s_instance = value;
    }

    public SelfPlayerView? selfPlayerView { get; protected set; }

    public Dictionary<Pid, PlayerView> otherPlayers { get; } = [];

    public Dictionary<Pid, PlayerView> allPlayers { get; } = [];

    /// <summary>None while the player drives himself.</summary>
    public CarSimulator? WatchCar { get; protected set; }

    public void AddPlayerView(PlayerView view)
    {
        allPlayers.TryAdd(view.Pid(), view);
        if (view is SelfPlayerView self)
        {
            selfPlayerView = self;
        }
        else
        {
            otherPlayers[view.Pid()] = view;
        }
    }

    public void RemovePlayerView(PlayerView view)
    {
        allPlayers.Remove(view.Pid());
        otherPlayers.Remove(view.Pid());
        if (selfPlayerView == view)
        {
            selfPlayerView = null;
        }
    }

    public void GetAllPlayerPos(Dictionary<int, Vector3> result)
    {
        foreach (PlayerView view in allPlayers.Values)
        {
            result[view.Uid()] = view.Pos();
        }
    }

    /// <summary>Follows the winner of the duel that put the player out, else the next car.</summary>
    public virtual GameTask SwitchViewWhenOut(CancellationToken token) => GameTask.Completed;

    public bool IsTheDuelBeingWatched(IPkData duel) => WatchCar is { PlayerData: { } watched } && duel.ContainsUid(watched.Uid);

    public bool IsThePlayerBeingWatched(Pid pid) => WatchCar is { PlayerData: { } watched } && watched.Pid == pid;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (s_instance == this)
        {
            s_instance = null;
        }
    }
}
