namespace Tovan.Vantorra.GamePlay;

/// <summary>What a throw has to meet for a flight time.</summary>
public enum FlightTestMode
{
    /// <summary>The level distance.</summary>
    Horizontal = 0,

    /// <summary>The height, on the way down.</summary>
    VerticalB = 1,

    /// <summary>The height, on the way up.</summary>
    VerticalA = 2,

    Both = 3,
}
