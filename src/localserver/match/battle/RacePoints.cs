using Tovan.Vantorra.Races;

namespace Tovan.LocalServer;

/// <summary>The order of a race, and the points that teams get for it.</summary>
internal static class RacePoints
{
    public static List<Racer> InOrder(IEnumerable<Racer> racers, Vector3 goal) => [.. racers.OrderBy(racer => racer.StandingTo(goal))];

    public static int Of(PointsRules rules, int place, bool hasArrived) => RaceStanding.PointsAt(place, hasArrived, rules.Arrived, rules.Away);
}
