using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A car on show: it stands where it was put, and a tap on it leads to its page in the garage.</summary>
public sealed class CarRendererController : CarController, IColliderPress
{
    private const float LongestTapSeconds = 0.2f;

    /// <summary>Pixels; more is a drag.</summary>
    private const float MostMove = 12;

    private double _pressedAt;

    public int CarId { get; set; }

    /// <summary>The place to stand at, from the next step on.</summary>
    [Transient]
    public Vector3 fixPosition { get; set; }

    [Transient]
    public Quaternion fixRotation { get; set; } = Quaternion.Identity;

    [Transient]
    public bool SetPositionAndRotation { get; set; }

    public void OnPressBegan(PointerEvent pointer) => _pressedAt = Clock.UnscaledTime;

    public void OnPressHeld(PointerEvent pointer)
    {
    }

    public void OnPressEnded(PointerEvent pointer)
    {
        GamingPeripheralSystem lobby = GamingPeripheralSystem.Instance;
        if (Clock.UnscaledTime - _pressedAt > LongestTapSeconds
            || Vector2.Distance(pointer.PressPosition, pointer.Position) > MostMove
            || UIUtils.IsPointerOverUIObject()
            || lobby?.GetCurrentState() is not HallModule
            || Kernel.Inst.UI!.ActiveSelf(PanelName.SelectModePanel))
        {
            return;
        }

        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new() { ["screen_name"] = "游戏首页", ["btn_name"] = "跳转到车详情页", ["game_type"] = GamingPeripheralSystem.LobbyGameType });
        lobby.EnterState<CarGarageModule, int, bool>(CarId, false);
    }

    protected override void SetUpVehicle()
    {
        base.SetUpVehicle();
        StartEngineInAwake = false;
        ForceHandBrake = true;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        SetPositionAndRotation = true;
        BeQuiet();
    }

    protected override void OnBindView()
    {
        base.OnBindView();
        BeQuiet();
    }

    protected override void StepVehicleState()
    {
        base.StepVehicleState();
        OnSteerWheelUpdate = null;
        if (SetPositionAndRotation && RB)
        {
            SetPositionAndRotation = false;
            UpdateTransform(fixPosition, fixRotation);
            RB.Velocity = RB.AngularVelocity = Vector3.Zero;
        }
    }

    private void BeQuiet()
    {
        if (CarView?.CarSFX is { } sound && sound)
        {
            sound.SceneObject.SetActive(false);
        }
    }
}
