namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>Where the wheel page is open.</summary>
public enum ETrackSccene
{
    Garage = 0,
    FreeRoam = 1,
}
