using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>One way to drive by touching the screen: pedals, hand brake and boost; how to steer is up to its kind.</summary>
public abstract class BaseControls : Component
{
    public Button? AccelerationBtn;
    public Button? BrakeReverseBtn;
    public Button? HandBrakeBtn;
    public Button? BoostBtn;

    protected CarControllerInput? UserInput { get; private set; }

    public virtual void Init(CarControllerInput input)
    {
        UserInput = input;
        Press(AccelerationBtn, isDown => input.SetAcceleration(isDown ? 1 : 0));
        Press(BrakeReverseBtn, isDown => input.SetBrakeReverse(isDown ? 1 : 0));
        Touch(HandBrakeBtn, input.SetHandBrake);
        Touch(BoostBtn, input.SetBoost);
    }

    /// <summary>True while the finger lies on the button, also when it slid there.</summary>
    protected static void Touch(Button? button, Action<bool> tell)
    {
        button?.Entered.Add(() => tell(true));
        button?.Exited.Add(() => tell(false));
    }

    private static void Press(Button? button, Action<bool> tell)
    {
        button?.Down.Add(() => tell(true));
        button?.Up.Add(() => tell(false));
    }
}
