using System.Numerics;

namespace Tovan.LocalServer;

/// <summary>Where two cars race to.</summary>
internal static class Goals
{
    /// <summary>Below this speed, in m/s, a driver looks anywhere.</summary>
    private const float LeastSpeed = 3;

    /// <summary>What it costs all racers to turn right round.</summary>
    private const float MetresForTurning = 200;

    /// <summary>As fair as possible, neither near nor far, and rather ahead of both than behind them; inside the coming circle, if there is such a point.</summary>
    public static Vector3 ForDuel(DuelRules rules, Vector3[] points, (Vector3 Place, Vector3 Velocity) one, (Vector3 Place, Vector3 Velocity) other, Vector3 centre, float radius)
    {
        Vector3[] inside = [.. points.Where(point => Places.Distance(point, centre) <= radius - rules.GoalInsideCircle)];
        if (Fairest(rules, inside, one, other, rules.GoalDistance) is { } best)
        {
            return best;
        }

        if (inside.Length > 0 && inside.MaxBy(Nearer) is var farthest && Nearer(farthest) >= rules.FarGoal)
        {
            return farthest;
        }

        return Fairest(rules, points, one, other, rules.GoalDistance) ?? points.MaxBy(Nearer);

        float Nearer(Vector3 point) => Math.Min(Places.Distance(point, one.Place), Places.Distance(point, other.Place));
    }

    /// <summary>The same without a circle, within these distances from both.</summary>
    public static Vector3 ForRoam(DuelRules rules, Vector3[] points, (Vector3 Place, Vector3 Velocity) one, (Vector3 Place, Vector3 Velocity) other, float nearest, float farthest)
    {
        Vector3 middle = (one.Place + other.Place) / 2;
        Vector3[] fitting = [.. points.Where(point => Places.Distance(point, middle) is var distance && distance >= nearest && distance <= farthest)];
        return Fairest(rules, fitting, one, other, (nearest + farthest) / 2) ?? points.MinBy(point => Math.Abs(Places.Distance(point, middle) - nearest));
    }

    /// <summary>The point within these distances from the centre that is most nearly as far from each of the cars, and rather ahead of them than behind.</summary>
    public static Vector3 ForAll(Vector3[] points, IReadOnlyCollection<(Vector3 Place, Vector3 Velocity)> cars, Vector3 centre, float nearest, float farthest)
    {
        Vector3[] fitting = [.. points.Where(point => Places.Distance(point, centre) is var distance && distance >= nearest && distance <= farthest)];
        return fitting.Length > 0 ? fitting.MinBy(Unfairness) : points.MinBy(point => Math.Abs(Places.Distance(point, centre) - nearest));

        float Unfairness(Vector3 point) => cars.Max(car => Places.Distance(car.Place, point)) - cars.Min(car => Places.Distance(car.Place, point))
            + (MetresForTurning * cars.Average(car => Turn(car, point)));
    }

    private static Vector3? Fairest(DuelRules rules, Vector3[] points, (Vector3 Place, Vector3 Velocity) one, (Vector3 Place, Vector3 Velocity) other, float distance)
    {
        Vector3? best = null;
        float least = float.MaxValue;
        foreach (Vector3 point in points)
        {
            float first = Places.Distance(point, one.Place);
            float second = Places.Distance(point, other.Place);
            float badness = Math.Abs(((first + second) / 2) - distance) + (rules.GoalUnfairness * Math.Abs(first - second))
                + (rules.GoalBehind * (Turn(one, point) + Turn(other, point)));
            if (first >= rules.GoalFromCars && second >= rules.GoalFromCars && badness < least)
            {
                (best, least) = (point, badness);
            }
        }

        return best;
    }

    /// <summary>0 for straight on, 1 for right behind.</summary>
    private static float Turn((Vector3 Place, Vector3 Velocity) car, Vector3 point)
    {
        Vector2 way = new(point.X - car.Place.X, point.Z - car.Place.Z);
        Vector2 speed = new(car.Velocity.X, car.Velocity.Z);
        return speed.Length() < LeastSpeed ? 0 : (1 - (Vector2.Dot(way, speed) / Math.Max(way.Length() * speed.Length(), 1))) / 2;
    }
}
