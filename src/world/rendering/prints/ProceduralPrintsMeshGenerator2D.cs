/*
 * Samples the target's position while recording and rebuilds a flat ribbon mesh through all the
 * points kept so far. OnFrame adds a point and calls GenerateMesh, which lays the start, passes
 * each inner point to Rotate and closes the end. Rotate compares the new direction with
 * _LastDirection, so the points must be handled in order.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

/// <summary>The track of any moving object on level ground. It records by itself and keeps all of its way.</summary>
public sealed class ProceduralPrintsMeshGenerator2D : PrintsRibbon
{
    /// <summary>Metres that the inner edges are drawn out to look for where they meet.</summary>
    private const float Reach = 10;

    private readonly List<Vector3> Positions = [];
    private Vector3 _LastDirection;

    public Transform? Target { get; set; }

    public bool Recording { get; set; }

    /// <summary>Degrees of a bend for each corner on its outer edge.</summary>
    public float AngleStep { get; set; } = 10;

    /// <summary>Metres between two points; what comes closer is passed over.</summary>
    public float MinDelta { get; set; } = 1;

    public void ClearPositions() => Positions.Clear();

    public void GenerateMesh()
    {
        // One point has no direction, so the first recorded point alone builds nothing.
        if (Positions.Count < 2 || Mesh is null)
        {
            return;
        }

        _LastDirection = Normalize(Vectors.Flat(Positions[1] - Positions[0]));
        Clear();
        Start(Vectors.Flat(Positions[0]), RightOf(_LastDirection));
        _LastPosition = Positions[0];
        for (int i = 1; i < Positions.Count - 1; i++)
        {
            Vector3 direction = Normalize(Positions[i + 1] - Positions[i]);
            Rotate(Positions[i], direction);
            (_LastPosition, _LastDirection) = (Positions[i], direction);
        }

        // _LastPosition is by now the last point but one, or the first point when the loop had
        // nothing to do, so this is the direction of the final stretch.
        Cross(Vectors.Flat(Positions[^1]), RightOf(Normalize(Vectors.Flat(Positions[^1] - _LastPosition))));
        Link();
        Finish();
    }

    protected override void OnFrame()
    {
        // The count is tested first because Positions[^1] would throw on an empty list.
        if (Recording && Target && (Positions.Count == 0 || Vector3.Distance(Target.Position, Positions[^1]) > MinDelta))
        {
            Positions.Add(Target.Position);
            GenerateMesh();
        }
    }

    private static Vector3 RightOf(Vector3 direction) => new(direction.Z, 0, -direction.X);

    private void Rotate(Vector3 point, Vector3 direction)
    {
        float angle = Vectors.SignedAngle(_LastDirection, direction, Vector3.UnitY);
        // The sign puts both edge points on the same side of the track, the one that Bend gets as
        // its inner side.
        float half = Width / 2 * (angle >= 0 ? 1 : -1);
        Vector3 before = point + (RightOf(_LastDirection) * half);
        Vector3 after = point + (RightOf(direction) * half);
        // The old edge is searched 10 m both ways, the new one only forwards. Without a crossing
        // the pieces are butted together.
        if (LineIntersection(Vectors.OnMap(before - (_LastDirection * Reach)), Vectors.OnMap(before + (_LastDirection * Reach)), Vectors.OnMap(after), Vectors.OnMap(after + (direction * Reach)), out Vector2 inner))
        {
            Bend(point, Vector3.UnitY, RightOf(_LastDirection) * (angle >= 0 ? -1 : 1), Vectors.FromMap(inner, 0), angle, AngleStep, isInnerTread: true);
        }
        else
        {
            Butt(Vectors.Flat(point), RightOf(_LastDirection), RightOf(direction));
        }
    }

    /// <summary>Where two pieces cross.</summary>
    private static bool LineIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, out Vector2 point)
    {
        // For (0,0)-(2,0) and (1,-1)-(1,1), f is 4 and d and e are 0.5, so the point is (1,0).
        // Parallel pieces give f = 0 and return false.
        Vector2 a = p2 - p1;
        Vector2 b = p3 - p4;
        Vector2 c = p1 - p3;
        float f = (a.Y * b.X) - (a.X * b.Y);
        float d = ((b.Y * c.X) - (b.X * c.Y)) / f;
        float e = ((a.X * c.Y) - (a.Y * c.X)) / f;
        point = p1 + (a * d);
        return f != 0 && d is >= 0 and <= 1 && e is >= 0 and <= 1;
    }
}
