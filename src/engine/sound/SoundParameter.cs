namespace Tovan.Engine.Sound;

/// <summary>A handle to a parameter of sound events, with its range. The default value stands for "not found".</summary>
/// <remarks>It names the parameter, so a handle taken from one event also sets the parameter of the same name on another.</remarks>
public readonly record struct SoundParameter(string Name, float Minimum, float Maximum, float Initial)
{
    public bool Exists => Name is not null;

    /// <summary>A value that is not a number counts as the lowest.</summary>
    internal float Clamp(float value) => value >= Minimum ? MathF.Min(value, Maximum) : Minimum;
}
