namespace Tovan.LocalServer;

/// <summary>The order of a race, and the points that teams get for it. Clients reckon the same.</summary>
internal static class RacePoints
{
    /// <summary>First by time of arrival, then by distance to the goal.</summary>
    public static List<Racer> InOrder(IEnumerable<Racer> racers, Vector3 goal) =>
    [
        .. racers
            .OrderBy(static racer => racer.HasArrived ? racer.ArrivedMs : long.MaxValue)
            .ThenBy(static racer => racer.IsRacing ? 0 : 1)
            .ThenBy(racer => Places.Distance(racer.Driver.Place, goal)),
    ];

    public static int Of(PointsRules rules, int place, bool hasArrived)
    {
        int[] row = hasArrived ? rules.Arrived : rules.Away;
        return place < row.Length ? row[place] : 0;
    }
}
