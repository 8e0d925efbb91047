namespace Tovan.Vantorra.Config.Extends;

/// <summary>The level of a car. Its quality picks the frames and backgrounds behind the car.</summary>
public readonly record struct CarLevel(int Level)
{
    /// <summary>1 to 4; unknown levels look like the lowest.</summary>
    public int Quality => Level switch
    {
        >= 4 and <= 6 => 2,
        >= 7 and <= 9 => 3,
        10 => 4,
        _ => 1,
    };

    public static implicit operator CarLevel(int level) => new(level);

    public static implicit operator int(CarLevel level) => level.Level;
}
