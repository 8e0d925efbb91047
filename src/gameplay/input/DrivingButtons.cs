using QaviFramework;
using Tovan.Core;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Wheel and pedals for fingers. On a desktop they are hidden and the keys speak.</summary>
internal sealed class DrivingButtons : ControlSection
{
    private bool _turningLeft;
    private bool _turningRight;
    private bool _autoAccelerate;

    public DrivingButtons(GameInputControllerPanel panel) : base(panel)
    {
        panel.BtnLeft.OnPointerEnterAction += () => Turn(left: true, right: false);
        panel.BtnLeft.OnPointerExitAction += () => _turningLeft = false;
        panel.BtnRight.OnPointerEnterAction += () => Turn(left: false, right: true);
        panel.BtnRight.OnPointerExitAction += () => _turningRight = false;
        Pedal(panel.BtnAccelerate, Accelerate);
        Pedal(panel.BtnFootBrake, isOn =>
        {
            UserInput?.SetBrakeReverse(isOn ? 1 : 0);
            Yield(isOn);
        });
        Pedal(panel.BtnHandBrake, isOn =>
        {
            UserInput?.SetHandBrake(isOn);
            Yield(isOn);
        });
        this.Listen(EventName.SET_GAME_INPUT_ENABLE, SetEnabled);
        this.Listen(EventName.SET_INPUT_AUTO_ACCELERATE, isOn =>
        {
            _autoAccelerate = isOn;
            Accelerate(isOn);
        });
    }

    /// <summary>By button, key or gamepad.</summary>
    public bool IsOnPedals => UserInput is { } input && (input.Acceleration > 0 || input.BrakeReverse > 0);

    private static CarControllerInput? UserInput => CarManager.Instance?.Input;

    public override void OnUpdate(float dt)
    {
        if (_turningLeft || _turningRight)
        {
            UserInput?.SetSteer(_turningLeft ? -1 : 1);
        }
    }

    private static void Pedal(QaviButton button, Action<bool> press)
    {
        button.OnPointerDownAction += () => press(true);
        button.OnPointerUpAction += () => press(false);
    }

    /// <summary>Who brakes takes his foot off the other pedal.</summary>
    private void Yield(bool isBraking)
    {
        if (_autoAccelerate)
        {
            Accelerate(!isBraking);
        }
    }

    private static void Accelerate(bool isOn)
    {
        UserInput?.SetAcceleration(isOn ? 1 : 0);
        if (isOn)
        {
            Kernel.Event.Invoke(default(GamingLocalPlayerAccelerateOn));
        }
    }

    /// <summary>A finger that slides from one button to the other turns the wheel without a stop.</summary>
    private void Turn(bool left, bool right) => (_turningLeft, _turningRight) = (left, right);

    private void SetEnabled(bool isOn)
    {
        foreach (QaviButton button in (ReadOnlySpan<QaviButton>)[Panel.BtnLeft, Panel.BtnRight, Panel.BtnAccelerate, Panel.BtnFootBrake, Panel.BtnHandBrake])
        {
            button.IsInteractable = isOn;
        }

        if (!isOn)
        {
            // A pedal that is held now would stay down: nobody hears when it is let go.
            Turn(left: false, right: false);
            UserInput?.SetAcceleration(0);
            UserInput?.SetBrakeReverse(0);
            UserInput?.SetHandBrake(false);
        }
    }
}
