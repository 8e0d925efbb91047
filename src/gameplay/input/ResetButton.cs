using System.Numerics;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Takes the car back to where it was well. Driving charges it, and it calls when the car is stuck.</summary>
internal sealed class ResetButton : ControlSection
{
    private const string Active = nameof(Active);

    private readonly Animator? _animator;
    private readonly ResetWatch _watch = new();

    public ResetButton(GameInputControllerPanel panel) : base(panel)
    {
        _animator = panel.BtnReset.GetComponent<Animator>();
        panel.BtnReset.Clicked.Add(OnReset);
    }

    public override void OnUpdate(float dt)
    {
        // Before the start nobody is stuck, however long he holds the throttle.
        if (CarManager.Instance is not { Car: { CarControl: not null } car, CarRewind: { } rewind } || (car is VehicleController { BlockControl: true, IsCarried: false }))
        {
            _watch.Clear();
            Show(Panel.BtnReset, false);
            Show(Panel.ResetHint, false);
            Show(Panel.RepairHint, false);
            return;
        }

        _watch.Step(car, rewind, Panel.Driving.IsOnPedals, dt);
        Panel.ResetFill.FillAmount = 1 - _watch.Charge;
        Show(Panel.BtnReset, _watch.IsReady);
        bool isCalling = _watch.IsNeeded && !rewind.isRewinding;
        Show(Panel.ResetHint, isCalling && !_watch.IsWornOut);
        Show(Panel.RepairHint, isCalling && _watch.IsWornOut);

        // Each time: the button comes and goes with the display, and a sheet begins anew when it comes.
        _animator?.SetBool(Active, _watch.IsNeeded);
    }

    private void OnReset()
    {
        bool wasReminding = _watch.IsNeeded;
        _watch.Clear();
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
