using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>Steers with two buttons; a finger may slide from one to the other.</summary>
public sealed class ButtonControls : BaseControls
{
    public Button? LeftSteerBtn;
    public Button? RightSteerBtn;

    public override void Init(CarControllerInput input)
    {
        base.Init(input);
        Touch(LeftSteerBtn, isOn => input.SetSteer(isOn ? -1 : 0));
        Touch(RightSteerBtn, isOn => input.SetSteer(isOn ? 1 : 0));
    }
}
