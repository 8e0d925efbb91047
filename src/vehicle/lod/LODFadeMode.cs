namespace Tovan.Vantorra.Car;

/// <summary>How one level gives way to the next.</summary>
public enum LODFadeMode
{
    None,
    CrossFade,
    SpeedTree,
}
