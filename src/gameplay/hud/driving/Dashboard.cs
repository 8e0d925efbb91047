using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;
using CarController = Tovan.Vantorra.Car.CarController;
using ICar = Tovan.Vantorra.Car.ICar;
using WatchedGauges = Tovan.Vantorra.Car.WatchedGauges;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Hands the right car to the gauges, and shows which car it is and how many duels in a row its driver has won.</summary>
internal sealed class Dashboard : HudSection
{
    private readonly CarStateMono _gauges;
    private readonly WatchedGauges _watched = new();
    private readonly CarVelocityAngle _driftAngle;
    private readonly Transform _winningStreak;

    /// <summary>In a convoy: he has nothing to drive, so there is nothing to read.</summary>
    private bool _isFollowing;

    public Dashboard(MatchHud hud) : base(hud)
    {
        _gauges = hud.Parts.CarState;
        _driftAngle = hud.Parts.CarVelocityAngle;
        _winningStreak = hud.Parts.WinningStreak;
        this.Listen(EventName.UPDATE_PLAYER_CAR_INFO, OnUpdatePlayerCarInfo);
        this.Listen(EventName.UPDATE_PLAYER_STRAIGHT_WIN, OnUpdatePlayerStraightWin);
        this.Listen(GameplayEvent.SETUP_CAR, OnSetupCar);
        this.Listen(GameplayEvent.ON_WATCH_PLAYER_CHANGED, (_, _) => ChooseCar());
        this.Listen(GameplayEvent.SET_FORMATION_ROLE, OnSetFormationRole);
        if (DataUtils.MyData is { } self)
        {
            OnUpdatePlayerCarInfo(self.CarId);
            OnUpdatePlayerStraightWin(0, self.StraightWinCount);
        }
    }

    public override void OnUpdate(float dt) => ChooseCar();

    /// <summary>Who is out has no car of his own, and sometimes nobody to watch.</summary>
    private void ChooseCar()
    {
        if (_isFollowing)
        {
            return;
        }

        if (CarManager.Instance is { Car: null } cars)
        {
            _watched.Follow(cars.Watching.WatchCar);
            _gauges.Car = _watched;

            // A car that is gone would keep its last speed.
            PlayerModelData? driver = cars.Watching.WatchCar?.PlayerData ?? DataUtils.MyData;
            _gauges.SceneObject.SetActive(driver?.IsOut() != true);
        }
        else if (_gauges.Car is null or WatchedGauges)
        {
            OnSetupCar(CarManager.Instance?.selfPlayerView?.Car());
        }
    }

    private void OnSetupCar(ICar? car)
    {
        _gauges.Car = car as CarController;
        _gauges.SceneObject.SetActive(!_isFollowing);
        _driftAngle.Init(car);
    }

    private void OnSetFormationRole(FormationRole role)
    {
        _isFollowing = role == FormationRole.Teammate;
        _gauges.SceneObject.SetActive(!_isFollowing);
    }

    private void OnUpdatePlayerCarInfo(int carId) => _gauges.UpdateCarInfo(carId).Forget();

    private void OnUpdatePlayerStraightWin(int preWinCount, int curWinCount)
    {
        _winningStreak.SetActive(curWinCount > 0);
        for (int i = 0; i < _winningStreak.ChildCount; i++)
        {
            _winningStreak.GetChild(i).SetActive(i < curWinCount);
        }
    }
}
