using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <content>How bodies rest on the ground and slide over its inner edges.</content>
internal sealed partial class GroundField
{
    /// <summary>Gives the solver the contacts of a body's shape with the triangles below it.</summary>
    // SPEED: compiled once and for good. Otherwise its long loop is compiled anew while it runs, in the middle of a frame.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Collide(RigidBodyShape shape, Collider collider)
    {
        JBoundingBox box = shape.WorldBoundingBox;
        int firstX = ToCell(box.Min.X);
        int lastX = ToCell(box.Max.X);
        int firstZ = ToCell(box.Min.Z);
        int lastZ = ToCell(box.Max.Z);
        Tile? asked = null;
        bool meets = false;
        for (int z = firstZ; z <= lastZ; z++)
        {
            for (int x = firstX; x <= lastX; x++)
            {
                if (!TryGetCell(x, z, out Cell cell) || box.Min.Y > cell.Top)
                {
                    continue;
                }

                Tile tile = TileAt(x, z)!;
                if (!ReferenceEquals(tile, asked))
                {
                    asked = tile;
                    meets = LayerTable.Meet(collider, tile.Collider);
                }

                if (meets)
                {
                    cell.GetCorners(x, z, out JVector a, out JVector b, out JVector c, out JVector d);
                    ulong id = _firstId + (ulong)(((z * CellsAcross) + x) * 2);
                    Collide(shape, a, c, b, id);
                    Collide(shape, b, c, d, id + 1);
                }
            }
        }
    }

    /// <summary>One triangle against one shape. Raw contact normals at inner edges would stop a sliding car dead, so they are mended here.</summary>
    private void Collide(RigidBodyShape shape, JVector a, JVector b, JVector c, ulong id)
    {
        // Near the body's own centre single precision is at its best.
        RigidBody body = shape.RigidBody;
        JVector centre = body.Position;
        JQuaternion rotation = body.Orientation;
        a -= centre;
        b -= centre;
        c -= centre;
        GroundPrism prism = new(a, b, c);
        if (!NarrowPhase.MprEpa(prism, shape, JQuaternion.Identity, rotation, JVector.Zero, JVector.Zero,
            out JVector onGround, out JVector onShape, out JVector normal, out _))
        {
            return;
        }

        const float alike = 0.9995f;
        JVector up = JVector.Normalize(JVector.Cross(b - a, c - a));
        if (JVector.Dot(normal, up) > alike)
        {
            normal = up;
        }
        else if (!IsOnRidge(a, b, c, up, onGround, normal, centre))
        {
            CollideLowestPoint(shape, a, b, c, up, id);
            return;
        }

        CollisionManifold manifold = default;
        manifold.BuildManifold(prism, shape, JQuaternion.Identity, rotation, JVector.Zero, JVector.Zero, onGround, onShape, normal);
        for (int i = 0; i < manifold.Count; i++)
        {
            manifold.ManifoldA[i] += centre;
            manifold.ManifoldB[i] += centre;
        }

        _world.RegisterContact(shape.ShapeId, id, _earth, body, normal, ref manifold, ContactData.SolveMode.None);
    }

    /// <summary>Straight out of the ground, and only where the shape's lowest point lies over this very triangle.</summary>
    private void CollideLowestPoint(RigidBodyShape shape, in JVector a, in JVector b, in JVector c, in JVector up, ulong id)
    {
        RigidBody body = shape.RigidBody;
        shape.SupportMap(JVector.ConjugatedTransform(-up, body.Orientation), out JVector lowest);
        lowest = JVector.Transform(lowest, body.Orientation);
        float depth = JVector.Dot(up, a - lowest);
        if (depth <= 0)
        {
            return;
        }

        const float seam = 0.001f;
        float ab = SideOf(a, b, lowest);
        float bc = SideOf(b, c, lowest);
        float ca = SideOf(c, a, lowest);
        bool isOver = (ab >= -seam && bc >= -seam && ca >= -seam) || (ab <= seam && bc <= seam && ca <= seam);
        if (isOver)
        {
            JVector centre = body.Position;
            _world.RegisterContact(shape.ShapeId, id, _earth, body, lowest + (up * depth) + centre, lowest + centre, up, ContactData.SolveMode.None);
        }
    }

    /// <summary>True where the ground falls away behind the touched edge: there a body may lean on the edge itself.</summary>
    private bool IsOnRidge(in JVector a, in JVector b, in JVector c, in JVector up, in JVector point, in JVector normal, in JVector centre)
    {
        float ab = MathF.Abs(SideOf(a, b, point));
        float bc = MathF.Abs(SideOf(b, c, point));
        float ca = MathF.Abs(SideOf(c, a, point));
        float nearest = MathF.Min(ab, MathF.Min(bc, ca));
        const float onEdge = 0.05f;
        if (nearest >= onEdge)
        {
            return false;
        }

        (JVector start, JVector end, JVector opposite) = nearest == ab ? (a, b, c) : nearest == bc ? (b, c, a) : (c, a, b);
        JVector outward = new(end.Z - start.Z, 0, start.X - end.X);
        outward = JVector.Normalize(JVector.Dot(outward, opposite - start) > 0 ? -outward : outward);
        JVector beyond = point + centre + (outward * 0.1f);
        if (!NormalAt(beyond.X, beyond.Z, out JVector neighbour) || JVector.Dot(neighbour, opposite - start) >= -0.02f)
        {
            return false;
        }

        float least = JVector.Dot(up, neighbour) - 0.001f;
        return JVector.Dot(normal, up) >= least && JVector.Dot(normal, neighbour) >= least;
    }

    private bool NormalAt(float x, float z, out JVector normal)
    {
        normal = JVector.UnitY;
        int cellX = ToCell(x);
        int cellZ = ToCell(z);
        if (!TryGetCell(cellX, cellZ, out Cell cell))
        {
            return false;
        }

        bool isFirst = ((x + Edge) / CellSize) - cellX + ((z + Edge) / CellSize) - cellZ <= 1;
        normal = JVector.Normalize(isFirst
            ? new JVector(cell.H00 - cell.H10, CellSize, cell.H00 - cell.H01)
            : new JVector(cell.H01 - cell.H11, CellSize, cell.H10 - cell.H11));
        return true;
    }

    /// <summary>Metres from the line through two corners, seen from above; the sign tells the side.</summary>
    private static float SideOf(in JVector a, in JVector b, in JVector point)
    {
        float x = b.X - a.X;
        float z = b.Z - a.Z;
        return ((x * (point.Z - a.Z)) - (z * (point.X - a.X))) / MathF.Sqrt((x * x) + (z * z));
    }
}
