namespace Tovan.Vantorra.Car;

/// <summary>With the throttle's key.</summary>
public sealed class CarScore_PitchingTime : PitchRig<CarRotateInSky, CarRotateInSky_SemiAuto>
{
    protected override void Press(CarRotateInSky control) => control.WKeyCodeDown();
}
