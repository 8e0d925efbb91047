using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.GamePlay;

/// <content>Which cars are near and seen: only those wear a model. And who is near enough for a duel, a convoy, a mark.</content>
public partial class CarManager
{
    private const float AOICheckInterval = 0.1f;

    private readonly HashSet<int> cullingTargets = [];
    private readonly HashSet<int> allFrustum = [];
    private readonly HashSet<int> insideFrustum = [];
    private readonly HashSet<int> outsideFrustum = [];
    private readonly List<Vector3> _corners = [];

    /// <summary>Those that have been told to wear their model.</summary>
    private readonly HashSet<int> _shown = [];

    private float AOICheckTimeElapsed;

    /// <summary>Metres.</summary>
    public float AOIRange { get; set; } = 1000;

    /// <summary>The car that the camera follows.</summary>
    public ICar? FocusCar => Watching.WatchCar is { } watched ? watched : Car;

    /// <summary>No seat while there is no such car.</summary>
    private Pid FocusPid => Watching.WatchCar?.PlayerData?.Pid ?? (Car is null ? default : selfData?.Pid ?? default);

    /// <summary>Puts everybody on the map of who is near whom.</summary>
    public void SetupCarAOI()
    {
        foreach (PlayerModelData player in Common.DataUtils.PlayerDatas.Values)
        {
            PlayManager.Ins?.CarZone?.Enter(player.Pid, player.Position.Position.ToVector3());
        }
    }

    public void GetAllPlayerPos(Dictionary<int, Vector3> result)
    {
        foreach (PlayerView view in allPlayers.Values)
        {
            result[view.Uid()] = view.Pos();
        }
    }

    public PlayerView? GetPlayerViewByPid(Pid pid) => selfPlayerView is null ? null : selfPlayerView.Pid() == pid ? selfPlayerView : otherPlayers.GetValueOrDefault(pid);

    /// <summary>The nearest opponent before the car's nose who is free.</summary>
    /// <param name="range">Metres.</param>
    public bool TryGetTheClosestPlayerInCarFrustum(float range, out PlayerView? minView)
    {
        minView = null;
        if (OwnPlace() is not { } place)
        {
            return false;
        }

        foreach (PlayerView view in otherPlayers.Values)
        {
            float distance = Vector3.Distance(place, view.Pos());
            if (distance < range && IsOpponentAhead(view) && !Challenges.AreParted(place, view.Pos()))
            {
                (minView, range) = (view, distance);
            }
        }

        return minView is not null;
    }

    /// <summary>All such opponents, the nearest first.</summary>
    public bool TryGetTheClosestPlayersInCarFrustum(float range, List<PlayerView> views)
    {
        views.Clear();
        if (OwnPlace() is not { } place)
        {
            return false;
        }

        foreach (PlayerView view in otherPlayers.Values)
        {
            if (Vector3.Distance(place, view.Pos()) < range && IsOpponentAhead(view))
            {
                views.Add(view);
            }
        }

        views.Sort((a, b) => Vector3.DistanceSquared(place, a.Pos()).CompareTo(Vector3.DistanceSquared(place, b.Pos())));
        return true;
    }

    /// <summary>Adds anybody near the player until there are so many.</summary>
    public bool TryGetRangePlayersIn(float range, int count, List<PlayerView> result)
    {
        if (selfData is not { } self)
        {
            return false;
        }

        Vector3 place = self.Position.Position.ToVector3();
        foreach (PlayerView view in otherPlayers.Values)
        {
            if (result.Count < count && Vector3.Distance(place, view.Pos()) < range)
            {
                result.Add(view);
            }
        }

        return result.Count > 0;
    }

    /// <summary>Adds team mates near the player, who could help in a duel. Height only counts at a gorge.</summary>
    public bool TryGetTheCloseTeamPlayersInTeamMode(float range, List<PlayerView> views)
    {
        if (selfData is not { } self)
        {
            return false;
        }

        Vector3 place = self.Position.Position.ToVector3();
        foreach (PlayerView view in otherPlayers.Values)
        {
            if (!view.IsOut && view.IsInSight() && view.Team() == self.Team && Vectors.Flat(view.Pos() - place).Length() < range && !Challenges.AreParted(place, view.Pos()))
            {
                views.Add(view);
            }
        }

        return views.Count > 0;
    }

    /// <summary>Whether the player is nearer to the goal of his duel than his opponent.</summary>
    /// <param name="rank">1 or 2; -1 without a duel.</param>
    public bool TryGetRankCompareToDuelPlayer(Pid pid, out int rank)
    {
        rank = -1;
        if (GetPlayerViewByPid(pid) is not { } view || GoalOf(pid.Team) is not { } goal
            || PlayManager.Ins?.GetPKMatchInfoModelData(view.Uid()) is not IPkData duel
            || !duel.TryGetOpponentUid(view.Data(), out int uid) || Common.DataUtils.GetPlayer(uid)?.GetView() is not { } opponent)
        {
            return false;
        }

        rank = Vector3.DistanceSquared(goal, view.Pos()) < Vector3.DistanceSquared(goal, opponent.Pos()) ? 1 : 2;
        return true;
    }

    /// <summary>The place of a team among all players who are in the match, by the way to the goal of its duel.</summary>
    /// <param name="rank">From 1 on; 0 for a team that is out, -1 without a duel.</param>
    public bool TryGetRankCompareToDuelPlayers(Pid pid, out int rank)
    {
        rank = -1;
        if (GetPlayerViewByPid(pid) is null || GoalOf(pid.Team) is not { } goal)
        {
            return false;
        }

        float own = float.PositiveInfinity;
        foreach (PlayerView view in allPlayers.Values)
        {
            if (!view.IsOut && view.Team() == pid.Team)
            {
                own = MathF.Min(own, Vector3.DistanceSquared(goal, view.Pos()));
            }
        }

        rank = float.IsInfinity(own) ? 0 : 1;
        foreach (PlayerView view in allPlayers.Values)
        {
            rank += rank > 0 && !view.IsOut && Vector3.DistanceSquared(goal, view.Pos()) < own ? 1 : 0;
        }

        return true;
    }

    /// <summary>Takes the player's car back to a place where it was well.</summary>
    public void RewindCarToPreviousState(Predicate<CarRewind.State>? condition)
    {
        if (Car is { } car && CarRewind)
        {
            car.ResettingVehicle(changeRotation: false);
            CarRewind.StartRewindToClosestSafePos(condition).Forget();
        }
    }

    /// <summary>Tells things in the world of the cars that this client drives.</summary>
    private static void ForwardTouches(CarController car)
    {
        car.TriggerEnter += OnCarTriggerEnter;
        car.TriggerStay += OnCarTriggerStay;
        car.TriggerExit += OnCarTriggerExit;
    }

    private static InteractItem? ItemOf(Collider other) => other && other.SceneObject.Layer == Layers.InteractItem ? other.GetComponent<InteractItem>() : null;

    private static void OnCarTriggerEnter(Collider other, CarController car)
    {
        if (ItemOf(other) is { } item)
        {
            item.LastInteractCarController = car;
            item.LastInteractRigidbody = car.RB;
            item.ShowInteraction(car);
        }
    }

    private static void OnCarTriggerStay(Collider other, CarController car) => ItemOf(other)?.OnInteracting(car);

    private static void OnCarTriggerExit(Collider other, CarController car)
    {
        if (ItemOf(other) is not { } item)
        {
            return;
        }

        item.HideInteraction(car);
        if (item.LastInteractCarController == car)
        {
            item.LastInteractCarController = null;
            item.LastInteractRigidbody = null;
        }
    }

    private static Vector3? GoalOf(int team) => PlayManager.Ins?.view.TeamDuelViews.GetValueOrDefault(team)?.GoalPoint;

    private Vector3? OwnPlace() => selfData is not null && selfPlayerView is not null && Car is { } car ? car.LogicTransform.Position : null;

    private bool IsOpponentAhead(PlayerView view) =>
        Challenges.IsFree(view.Data()) && view.IsInSight() && view.Team() != (selfData?.Team ?? 0) && selfPlayerView!.CheckInCarFrustum(view.Pos());

    private void StepCarAOI()
    {
        AOICheckTimeElapsed += Clock.DeltaTime;
        if (AOICheckTimeElapsed <= AOICheckInterval || PlayManager.Ins?.CarZone is not { } zone)
        {
            return;
        }

        AOICheckTimeElapsed = 0;
        Pid focus = FocusPid;
        foreach ((Pid pid, PlayerView view) in allPlayers)
        {
            if (pid != focus)
            {
                // Who has come later is not on the map yet.
                zone.Enter(pid, view.Pos());
                zone.MoveWithAOI(pid, view.Pos());
            }
        }

        if (focus != default && FocusCar is { } car)
        {
            UpdateCarAOI(focus, car.LogicTransform.Position);
        }

        zone.CheckCulling(cullingTargets, allFrustum, insideFrustum, outsideFrustum);
        foreach (int id in outsideFrustum)
        {
            if (_shown.Remove(id) && ShownBySight(new Pid(id)) is { } view)
            {
                view.DeactivateView();
            }
        }

        // Not only when it comes into the picture: the server may let the player see it later.
        foreach (int id in allFrustum)
        {
            if (ShownBySight(new Pid(id)) is not { } view)
            {
                _shown.Remove(id);
            }
            else if (view.IsInSight() && _shown.Add(id))
            {
                view.ActivateView();
            }
        }
    }

    /// <summary>None for the car in the camera's middle, and for who is out.</summary>
    private PlayerView? ShownBySight(Pid pid) => pid != FocusPid && allPlayers.TryGetValue(pid, out PlayerView? view) && !view.IsOut ? view : null;

    internal void UpdateCarAOI(Pid pid, Vector3 pos)
    {
        if (PlayManager.Ins?.CarZone is not { } zone)
        {
            return;
        }

        // A car that stands still has others come to it.
        zone.Enter(pid, pos);
        zone.MoveWithAOI(pid, pos);
        zone.Refresh(pid, AOIRange, cullingTargets, out _, out _);
        foreach (int id in cullingTargets)
        {
            if (allPlayers.GetValueOrDefault(new Pid(id))?.Car() is { } car)
            {
                car.GetBoundsPoints(_corners);
                zone.UpdateBounds(id, _corners);
            }
        }
    }
}
