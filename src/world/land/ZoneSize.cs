namespace Tovan.Vantorra.World;

/// <summary>In how large squares things are loaded: the larger, the farther they are seen.</summary>
public enum ZoneSize
{
    /// <summary>At least 768 metres away in a match: 128 m squares, six around the car's.</summary>
    Small = 128,

    /// <summary>At least 256 metres away: for what nobody misses from farther off.</summary>
    Medium = 256,

    /// <summary>At least 1,280 metres away.</summary>
    Big = 1280,
}
