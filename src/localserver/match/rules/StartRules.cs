namespace Tovan.LocalServer;

/// <summary>Where drivers begin.</summary>
internal sealed class StartRules
{
    public required int SquareSide { get; init; }
    public required int Height { get; init; }
    public required int ComputersChooseBeforeEndMs { get; init; }
    public required int ComputersInCell { get; init; }
    public required int FastPacks { get; init; }
    public required int FastPackRange { get; init; }

    /// <summary>Where each map's sun stands, in degrees from north over east.</summary>
    public required Dictionary<string, int> SunHeading { get; init; }

    /// <summary>Degrees that the first view turns away from the sun.</summary>
    public required int LeastFromSun { get; init; }

    /// <summary>Metres to what is looked at instead of the middle.</summary>
    public required int ViewFrom { get; init; }
    public required int ViewTo { get; init; }
}
