namespace Tovan.Engine.Physics;

/// <summary>How a body asks to be shown between steps. Kept as a setting: moving bodies are always interpolated.</summary>
public enum BodyInterpolation
{
    None,
    Interpolate,
    Extrapolate,
}
