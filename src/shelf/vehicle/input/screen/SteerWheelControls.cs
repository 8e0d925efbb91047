/*
 * Gives the wheel the car's input once, then each frame passes its position on as steering, or 0
 * without a wheel.
 */
namespace Tovan.Vantorra.Car;

/// <summary>Steers with a wheel on the screen.</summary>
public sealed class SteerWheelControls : BaseControls
{
    public SteerWheelUI? SteerWheelUI;

    public override void Init(CarControllerInput input)
    {
        base.Init(input);
        SteerWheelUI?.Init(input);
    }

    protected override void OnFrame() => UserInput?.SetSteer(SteerWheelUI?.HorizontalControl ?? 0);
}
