
namespace Tovan.LocalServer;

/// <summary>Where two cars race to.</summary>
internal static class Goals
{
    /// <summary>As fair as possible, and neither near nor far; inside the coming circle, if there is such a point.</summary>
    public static Vector3 ForDuel(DuelRules rules, Vector3[] points, Vector3 one, Vector3 other, Vector3 centre, float radius)
    {
        Vector3[] inside = [.. points.Where(point => Places.Distance(point, centre) <= radius - rules.GoalInsideCircle)];
        if (Fairest(rules, inside, one, other) is { } best)
        {
            return best;
        }

        if (inside.Length > 0 && inside.MaxBy(Nearer) is var farthest && Nearer(farthest) >= rules.FarGoal)
        {
            return farthest;
        }

        return Fairest(rules, points, one, other) ?? points.MaxBy(Nearer);

        float Nearer(Vector3 point) => Math.Min(Places.Distance(point, one), Places.Distance(point, other));
    }

    /// <summary>The point within these distances from the centre that is most nearly as far from each of the cars.</summary>
    public static Vector3 ForAll(Vector3[] points, IReadOnlyCollection<Vector3> cars, Vector3 centre, float nearest, float farthest)
    {
        Vector3[] fitting = [.. points.Where(point => Places.Distance(point, centre) is var distance && distance >= nearest && distance <= farthest)];
        return fitting.Length > 0 ? fitting.MinBy(Unfairness) : points.MinBy(point => Math.Abs(Places.Distance(point, centre) - nearest));

        float Unfairness(Vector3 point) => cars.Max(car => Places.Distance(car, point)) - cars.Min(car => Places.Distance(car, point));
    }

    private static Vector3? Fairest(DuelRules rules, Vector3[] points, Vector3 one, Vector3 other)
    {
        Vector3? best = null;
        float least = float.MaxValue;
        foreach (Vector3 point in points)
        {
            float first = Places.Distance(point, one);
            float second = Places.Distance(point, other);
            float badness = Math.Abs(((first + second) / 2) - rules.GoalDistance) + (rules.GoalUnfairness * Math.Abs(first - second));
            if (first >= rules.GoalFromCars && second >= rules.GoalFromCars && badness < least)
            {
                (best, least) = (point, badness);
            }
        }

        return best;
    }
}
