namespace Tovan.Vantorra.Car;

/// <summary>Without a key: this control leads the nose by itself.</summary>
public sealed class CarScore_PitchingTime_Semi : PitchRig<CarRotateInSky_SemiAuto, CarRotateInSky>
{
    protected override void Press(CarRotateInSky_SemiAuto control)
    {
    }
}
