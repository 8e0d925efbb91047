using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.Car;

/// <content>Where he drives during a race: the other one's way, so that each has the other in his picture.</content>
public sealed partial class PursuitAICarControl
{
    /// <summary>Looks which way the other probably takes to the goal, and joins it: there the other sees him.</summary>
    private void LookForWayOf(Body other)
    {
        const float AheadSeconds = 0.7f;
        if (PathFinder.Current is not { Land: { } land } ground)
        {
            return;
        }

        Vector3 from = other.Position + (Vectors.Flat(CarUtil.VelocityOf(other)) * AheadSeconds);
        if (ground.IsClear(from, _destinationPoint))
        {
            // Straight on, as everybody does who sees the goal.
            const float Spacing = 25;
            int pieces = (int)(Vector3.Distance(from, _destinationPoint) / Spacing) + 2;
            Join([.. Enumerable.Range(0, pieces).Select(i => Vector3.Lerp(from, _destinationPoint, i / (pieces - 1f))).Select(at => at with { Y = land.SurfaceAt(at.X, at.Z) })]);
        }
        else if (GetComponent<PathSeeker>() is { IsDone: true } seeker)
        {
            AIPath? before = Path;
            seeker.Search(from, _destinationPoint, found =>
            {
                if (InPursuit && Path == before && found.Points.Count > 2)
                {
                    Join(found.Points);
                }
            });
        }
    }

    /// <summary>Something stood in his way: from here another one may be better.</summary>
    private void LookForWayOn()
    {
        if (PathFinder.Current is { Land: not null } && GetComponent<PathSeeker>() is { IsDone: true } seeker)
        {
            seeker.Search(Car.Transform.Position, _destinationPoint, found =>
            {
                if (InPursuit && found.Points.Count > 1)
                {
                    GoOn(found.Points);
                }
            });
        }
    }

    /// <summary>Leads his way in one sweep to another one, a lane beside its middle.</summary>
    private void Join(List<Vector3> theirs)
    {
        const float Lane = 3.5f;
        const float CloseEnough = 4;
        const float LastStretch = 70;
        AIPath way = new(theirs);
        Vector3 here = Car.Transform.Position;
        float along = way.FindNearest(here, 0, way.Length, out _);
        RoutePoint beside = way.GetRoutePoint(along);
        float aside = Vector3.Dot(here - beside.Position, Right(beside));
        float lane = MathF.CopySign(Lane, aside);

        // Where he is going to be: he may be on his way there already.
        float soon = MathF.Max(Car.CurrentSpeed * 2, 20);
        Vector3 planned = Path!.GetRoutePosition(ProgressDistance + soon);
        way.FindNearest(planned, along, along + (3 * soon), out float gap);
        if (gap < MathF.Abs(lane) + CloseEnough || way.Length - along < LastStretch)
        {
            return;
        }

        // Wide enough to be taken at 70 km/h; wider still where something stands in the way.
        float sweep = 15 + (15 * MathF.Sqrt(MathF.Abs(aside - lane)));
        foreach (float wide in (ReadOnlySpan<float>)[1, 1.6f, 2.4f])
        {
            float joins = along + (sweep * wide);
            if (joins < way.Length - (LastStretch / 2) && SweepTo(way.GetRoutePoint(joins), lane) is { } sweepWay)
            {
                const float Spacing = 12;
                for (float at = joins + Spacing; at < way.Length - Spacing; at += Spacing)
                {
                    RoutePoint next = way.GetRoutePoint(at);
                    Vector3 inLane = next.Position + (Right(next) * lane);
                    sweepWay.Add(PathFinder.Current!.HasRoom(sweepWay[^1], inLane) ? inLane : next.Position);
                }

                sweepWay.Add(theirs[^1]);
                GoOn(sweepWay);
                return;
            }
        }

        static Vector3 Right(RoutePoint point) => new(point.Direction.Z, 0, -point.Direction.X);
    }

    /// <summary>Leaves in the direction he has, as far as that leads on, and arrives in the other's. None where something stands in the way.</summary>
    private List<Vector3>? SweepTo(RoutePoint joins, float lane)
    {
        const int Pieces = 8;
        PathFinder ground = PathFinder.Current!;
        Land land = ground.Land!;
        Vector3 here = Car.Transform.Position;
        Vector3 end = joins.Position + (new Vector3(joins.Direction.Z, 0, -joins.Direction.X) * lane);
        Vector3 toEnd = Vectors.Flat(end - here);
        Vector3 heading = Vectors.Normalise(Vectors.Flat(Car.Transform.Forward));
        heading = Vector3.Dot(heading, Vectors.Normalise(toEnd)) > 0.5f ? heading : Vectors.Normalise(toEnd);
        float third = toEnd.Length() / 3;
        List<Vector3> way = [here];
        for (int i = 1; i <= Pieces; i++)
        {
            float part = (float)i / Pieces;
            float rest = 1 - part;
            Vector3 place = (here * rest * rest * rest) + ((here + (heading * third)) * 3 * rest * rest * part)
                + ((end - (joins.Direction * third)) * 3 * rest * part * part) + (end * part * part * part);
            way.Add(place with { Y = land.SurfaceAt(place.X, place.Z) });
            if (!ground.IsClear(way[i - 1], way[i]))
            {
                return null;
            }
        }

        return way;
    }

    /// <summary>Where the other gets through at his speed, close by on the same way, he does as well: also to take the lead.</summary>
    private float Proven()
    {
        const float SameWay = 12;
        const float Close = 45;
        const float Braver = 1.12f;
        return _apart < SameWay && _lead > -Close && _lead < _config.LeadMetres ? _theirPace * Braver : 0;
    }

    /// <summary>The same race on another way to its goal.</summary>
    private void GoOn(List<Vector3> way)
    {
        Vector3 last = Vectors.Normalise(Vectors.Flat(way[^1] - way[^2]));
        if (TrySetPath([.. way, way[^1] + (last * RunOut)], forceStart: false))
        {
            _length = Path!.Length - RunOut;
        }
    }
}
