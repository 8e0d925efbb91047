using System.Numerics;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Takes the car back to where it was well. Driving charges it, and it calls when the car is stuck.</summary>
internal sealed class ResetButton : ControlSection
{
    private const string Active = nameof(Active);

    private readonly Animator? _animator;
    private float resetFillElapsed;
    private float resetTipElapsed;
    private float resetTipElapsed2;
    private Vector3? sampledCarPos;
    private bool triggerDrivingDisabled;
    private bool _isReminding;

    public ResetButton(GameInputControllerPanel panel) : base(panel)
    {
        _animator = panel.BtnReset.GetComponent<Animator>();
        panel.BtnReset.Clicked.Add(OnReset);
    }

    public override void OnUpdate(float dt)
    {
        if (CarManager.Instance is not { Car: { CarControl: { } driver } car, CarRewind: { } rewind })
        {
            Show(Panel.BtnReset, false);
            return;
        }

        bool isOnPedals = Panel.Driving.IsOnPedals;
        resetFillElapsed = Math.Min(resetFillElapsed + (isOnPedals ? dt : 0), rewind.ChargeTime);
        Panel.ResetFill.FillAmount = 1 - (resetFillElapsed / rewind.ChargeTime);
        Show(Panel.BtnReset, resetFillElapsed >= rewind.ChargeTime);
        WatchFlight(car, rewind, dt);
        WatchEffort(car, driver, rewind, isOnPedals ? dt : 0);
        if (_isReminding && sampledCarPos is { } from && Vector3.Distance(from, car.LogicTransform.Position) > rewind.CumulativeTimeResetDis)
        {
            Calm();
        }

        // Each time: the button comes and goes with the display, and a sheet begins anew when it comes.
        _animator?.SetBool(Active, _isReminding);
    }

    /// <summary>Off the ground and hardly moving: it hangs somewhere.</summary>
    private void WatchFlight(ICar car, CarRewind rewind, float dt)
    {
        if (!car.VehicleIsGrounded && car.SpeedInHour <= rewind.ResetSpeedThreshold)
        {
            resetTipElapsed += dt;
            if (resetTipElapsed >= rewind.ResetTimeThreshold)
            {
                Remind();
            }
        }
        else if (!triggerDrivingDisabled)
        {
            resetTipElapsed = 0;
            _isReminding = false;
        }
    }

    /// <summary>On the pedals and hardly moving: something holds it.</summary>
    private void WatchEffort(ICar car, ICarControl driver, CarRewind rewind, float pedalSeconds)
    {
        bool isTrying = (driver.Acceleration != 0 || driver.BrakeReverse != 0) && !car.InHandBrake && !car.IsBurningTire;
        if (isTrying && car.SpeedInHour <= rewind.ResetSpeedThreshold2)
        {
            sampledCarPos ??= car.LogicTransform.Position;
            resetTipElapsed2 += pedalSeconds;
            if (resetTipElapsed2 >= rewind.ResetTimeThreshold2 && !_isReminding)
            {
                triggerDrivingDisabled = true;
                Remind();
            }
        }
        else if (!_isReminding)
        {
            // Short stops must not add up to a long one.
            sampledCarPos = null;
            resetTipElapsed2 = 0;
        }
    }

    private void Remind()
    {
        if (!_isReminding)
        {
            _isReminding = true;
            Kernel.Event.Invoke(EventName.TIP_CAR_REWIND);
        }
    }

    private void Calm()
    {
        triggerDrivingDisabled = false;
        sampledCarPos = null;
        resetTipElapsed = resetTipElapsed2 = 0;
        _isReminding = false;
    }

    private void OnReset()
    {
        bool wasReminding = _isReminding;
        Calm();
        resetFillElapsed = 0;
        CarManager.Instance?.RewindCarToPreviousState(null);
        IGamePlay? game = Kernel.Inst.GetModule<IGamePlay>();
        Vector3 place = DataUtils.MyData?.Position.Position.ToVector3() ?? default;
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("GameAction", new()
        {
            ["action"] = "重置",
            ["game_type"] = 1099,
            ["gameid"] = PlayManager.Ins?.data.GameId,
            ["rid"] = game?.GameRid,
            ["mode_type"] = Math.Min(game?.RoomInfo?.PlayerCount ?? 0, 3),
            ["match_mode"] = 1,
            ["set_type"] = "主动重置",
            ["stage"] = DataUtils.configData?.MatchGameType.Value is { } stage and not 0 ? stage : 3,
            ["axis"] = FormattableString.Invariant($"({place.X:F2},{place.Y:F2},{place.Z:F2})"),
            ["is_remind"] = wasReminding ? 1 : 0,
        });
    }
}
