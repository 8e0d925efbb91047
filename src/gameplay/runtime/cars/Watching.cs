using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Transform = Tovan.Engine.Transform;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Who is out watches other humans. The server has a say: it sends what only the watched player knows.</summary>
public sealed class Watching(CarManager cars)
{
    private bool _isInChangeWatchPlayerCD;
    private PlaceView? _place;

    /// <summary>The car watched before, none at first, and the one watched now.</summary>
    public event Action<Transform?, Transform>? OnWatchPlayerChange;

    public Action? OnSelfRebornExitWatchMode { get; set; }

    /// <summary>None while the player drives himself.</summary>
    public CarSimulator? WatchCar { get => field ? field : null; private set; }

    public PlayerView? WatchPlayerView { get; private set; }

    /// <summary>There is nobody to watch: he sees the place where his way has ended.</summary>
    public bool IsAtPlace => _place;

    /// <summary>The player himself while he watches nobody.</summary>
    public Pid CurWatchPid => WatchPlayerView?.Pid() ?? DataUtils.MyData?.Pid ?? default;

    public int CurWatchUid => WatchPlayerView?.Uid() ?? DataUtils.MyData?.Uid ?? 0;

    /// <summary>The server has not answered yet.</summary>
    public bool IsInChangeWatchPlayerCD() => _isInChangeWatchPlayerCD;

    public bool IsThePlayerBeingWatched(Pid pid) => WatchCar is { PlayerData: { } watched } && watched.Pid == pid;

    public bool IsThePlayerBeingWatched(PlayerModelData? data) => data is not null && IsThePlayerBeingWatched(data.Pid);

    public bool IsTheDuelBeingWatched(IPkData? duel) => duel is not null && WatchCar is { PlayerData: { } watched } && duel.ContainsUid(watched.Uid);

    public GameTask SwitchViewToNext(CancellationToken token) => SwitchView(1, token);

    public GameTask SwitchViewToPrevious(CancellationToken token) => SwitchView(-1, token);

    /// <summary>Follows the winner of the duel that put the player out, else the next car.</summary>
    public async GameTask SwitchViewWhenOut(CancellationToken token)
    {
        if (!await SwitchViewToDuelWinner(token))
        {
            await SwitchViewToNext(token);
        }
    }

    public async GameTask<bool> SwitchViewToDuelWinner(CancellationToken token)
    {
        if (_isInChangeWatchPlayerCD || PlayManager.Ins is not { } match || match.IsMyTeamSomeoneAlive())
        {
            return false;
        }

        PKMatchInfoModelData? duel = WatchCar ? match.data.MyWatchDuelData : match.data.MyDuelData;
        if (duel is null)
        {
            return false;
        }

        (Pid winner, Pid loser) = duel.ResultPids();
        return loser == CurWatchPid && cars.otherPlayers.GetValueOrDefault(winner) is { } view && !view.Data().IsRobot && await TryUpdateToPlayerView(view, token);
    }

    /// <summary>Goes on from seat to seat until somebody can be watched, once round at most.</summary>
    /// <param name="delta">Seats.</param>
    public async GameTask SwitchView(int delta, CancellationToken token)
    {
        if (delta == 0 || _isInChangeWatchPlayerCD)
        {
            return;
        }

        await FindNext(delta, token);
        if (!_place && WatchPlayerView?.IsAlive() != true && (WatchPlayerView ?? cars.selfPlayerView) is { } last && !last.IsAlive())
        {
            // Nobody drives before his eyes: at least he sees more than the wall that stopped him.
            _place = PlaceView.Begin(cars.SceneObject, last.Transform()?.Position ?? last.GivenPlace().Place);
            if (last.GetCarSimulator() is { } rolling)
            {
                _place.Follow(rolling);
            }
        }
    }

    private async GameTask FindNext(int delta, CancellationToken token)
    {
        Pid seat = CurWatchPid;
        for (int i = 0; i < cars.allPlayers.Count; i++)
        {
            bool isInTeam = PlayManager.Ins?.IsMyTeamSomeoneAlive() == true;
            if (FindAndSwitchView(seat, delta, isInTeam, onlyRealPlayer: true) is not { } view || view.Pid() == CurWatchPid || await TryUpdateToPlayerView(view, token))
            {
                return;
            }

            seat = view.Pid();
        }
    }

    /// <summary>The next living player in the order of seats; the one at the beginning when there is no other.</summary>
    public PlayerView? FindAndSwitchView(Pid begin, int delta, bool switchInTeam, bool onlyRealPlayer)
    {
        List<Pid> seats = [.. cars.allPlayers.Keys.Where(pid => !switchInTeam || pid.Team == begin.Team).OrderBy(static pid => pid.Team).ThenBy(static pid => pid.Index)];
        int at = seats.IndexOf(begin);
        for (int i = 0; i < seats.Count; i++)
        {
            at = (((at + delta) % seats.Count) + seats.Count) % seats.Count;
            PlayerView view = cars.allPlayers[seats[at]];
            if (view.IsAlive() && !(onlyRealPlayer && view.Data().IsRobot))
            {
                return view;
            }
        }

        return null;
    }

    /// <summary>Watches somebody if the server agrees and he is still driving then.</summary>
    public async GameTask<bool> TryUpdateToPlayerView(PlayerView playerView, CancellationToken token)
    {
        if (WatchPlayerView is { IsChangingCar: true } watched)
        {
            Log.Info($"{watched.Uid()} 正在换车中，无法切换观战玩家");
            return false;
        }

        bool? isAllowed = null;
        _isInChangeWatchPlayerCD = true;
        try
        {
            GameLogicConnection.Inst?.RequestWatchPlayer(playerView.Uid(), success => isAllowed = success);
            await GameTask.Until(() => isAllowed is not null || GameLogicConnection.Inst is null, token);
        }
        finally
        {
            _isInChangeWatchPlayerCD = false;
        }

        if (cars.selfPlayerView?.IsAlive() == true)
        {
            // His team has brought him back meanwhile.
            return true;
        }

        if (isAllowed == true && playerView.IsAlive())
        {
            playerView.ActivateView();
            if (playerView.GetCarSimulator() is not null)
            {
                UpdateWatchPlayer(playerView);
                return true;
            }
        }

        Log.Info($"{playerView.Uid()} 观战失败，无法切换观战玩家，请求：{isAllowed == true}，存活：{playerView.IsAlive()}，切换下一个");
        return false;
    }

    public void UpdateWatchPlayer(PlayerView playerView)
    {
        CarSimulator car = playerView.GetCarSimulator()!;
        CarSimulator? previous = WatchCar;
        LetGo(previous);
        cars.LetOwnCarGo();
        WatchPlayerView = playerView;
        WatchCar = car;
        LeavePlace();
        car.OnWatchPlayerOut = OnWatchPlayerOut;
        car.SetBeWatchedState(true);
        OnWatchPlayerChange?.Invoke(previous?.CarTransform, car.CarTransform);
        UpdateCameraWatcher(car);
        PlayerModelData player = playerView.Data();
        Kernel.Event.Invoke(GameplayEvent.ChangeWatcherViewKillInfo, player);
        Kernel.Event.Invoke(GameplayEvent.UpdatePlayerMinimapPkDest, (IPkData)PlayManager.Ins?.GetPKMatchInfoModelData(player.Uid)!);
        Kernel.Event.Invoke(GameplayEvent.ON_WATCH_PLAYER_CHANGED, previous, car);
    }

    /// <summary>Turns the camera to a car of the watched player, who may have got another one.</summary>
    public void UpdateCameraWatcher(CarSimulator simulator)
    {
        if (cars.CameraController)
        {
            cars.CameraController.Init(simulator);
        }

        // As with the own car, no dust between it and the camera hides it.
        ParticleEmitter.KeepInSight = simulator.CarTransform;
        if (simulator.PlayerData is { } player)
        {
            TellDisplays(player);
            cars.UpdateCurrentCarPos(simulator.CarTransform.Position);
            cars.UpdateCarAOI(player.Pid, simulator.CarTransform.Position);
        }
    }

    /// <summary>The player drives again. His new car takes the camera.</summary>
    public void ExitWatchMode()
    {
        CarSimulator? watched = WatchCar;
        LetGo(watched);
        LeavePlace();
        if (watched && cars.CameraController)
        {
            cars.CameraController.UnInit();
        }

        WatchPlayerView = null;
        WatchCar = null;
        OnSelfRebornExitWatchMode?.Invoke();
        if (DataUtils.MyData is { } self)
        {
            TellDisplays(self);
        }

        Kernel.Event.Invoke(GameplayEvent.ON_SELF_REBORN_EXIT_WATCH_MODE, watched!);
    }

    private void LeavePlace()
    {
        if (_place)
        {
            EngineObject.Destroy(_place.SceneObject);
            _place = null;
        }
    }

    private static void TellDisplays(PlayerModelData player)
    {
        Kernel.Event.Invoke(EventName.UPDATE_PLAYER_CAR_INFO, player.CarId);
        Kernel.Event.Invoke(EventName.UPDATE_PLAYER_GOLD, player.Gold);
        Kernel.Event.Invoke(EventName.UPDATE_PLAYER_STRAIGHT_WIN, 0, player.StraightWinCount);
    }

    private static void LetGo(CarSimulator? car)
    {
        if (car)
        {
            car.OnWatchPlayerOut = null;
            car.SetBeWatchedState(false);
            ParticleEmitter.KeepInSight = null;
        }
    }

    private void OnWatchPlayerOut() => WatchAnother().Forget();

    private async GameTask WatchAnother()
    {
        CancellationToken token = cars.DestroyToken;
        if (WatchPlayerView is { } gone && PlayManager.Ins is { } match && gone.Team() == match.data.MyData?.Team.Value && !match.IsMyTeamSomeoneAlive())
        {
            // That is the end for the player, too, and his own view leads him on.
            return;
        }

        await SwitchViewWhenOut(token);
        if (WatchPlayerView?.IsAlive() == false && PlayManager.Ins is BattlePlayManager battle && !battle.IsMyTeamSomeoneAlive())
        {
            // The one whom he has watched sees the end of his race, and he with him.
            await battle.Fates.UntilTold(token);
            battle.ShowPlace();
        }
    }
}
