using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>All ground tiles as one height field. It is one entry in the solver's tree, so a new tile is solid in the very next step.</summary>
internal sealed class GroundField : IDynamicTreeProxy, IRayCastable
{
    /// <summary>Tiles lie on multiples of half their size: those of a map with an odd number across start between two others.</summary>
    private const int HalvesAcross = 16;

    private const int HalfCells = GroundHeights.Cells / 2;
    private const float HalfSize = GroundHeights.TileSize / 2;
    private const int CellsAcross = HalvesAcross * HalfCells;
    private const float CellSize = GroundHeights.CellSize;
    private const float Edge = HalvesAcross * HalfSize / 2;
    private const float Lowest = -2000;
    private const float Highest = 4000;

    // Each tile stands here four times, once for each of its quarters.
    private readonly Tile?[] _quarters = new Tile?[HalvesAcross * HalvesAcross];
    private readonly World _world;
    private readonly RigidBody _earth;
    private readonly ulong _firstId;

    public GroundField(World world)
    {
        _world = world;
        _earth = world.CreateRigidBody();
        _earth.MotionType = MotionType.Static;
        _earth.Friction = Simulation.Friction;
        (_firstId, _) = World.RequestId(CellsAcross * CellsAcross * 2);
        world.DynamicTree.AddProxy(this, false);
    }

    /// <summary>Set while a wheel casts its ray: tiles it must not stand on are not there for it.</summary>
    public WheelCollider? Asking { get; set; }

    /// <summary>Set while a query casts its ray.</summary>
    public int LayerMask { get; set; } = ~0;

    /// <summary>The tile that the last ray to find ground found.</summary>
    public Collider HitTile { get; private set; } = null!;

    public int SetIndex { get; set; } = -1;

    public int NodePtr { get; set; }

    public JVector Velocity => default;

    public JBoundingBox WorldBoundingBox => new(new JVector(-Edge, Lowest, -Edge), new JVector(Edge, Highest, Edge));

    public void Add(GroundCollider collider, GroundHeights heights, Vector3 corner)
    {
        int column = (int)MathF.Round((corner.X + Edge) / HalfSize);
        int row = (int)MathF.Round((corner.Z + Edge) / HalfSize);
        Vector3 place = new((column * HalfSize) - Edge, corner.Y, (row * HalfSize) - Edge);
        if ((uint)column > HalvesAcross - 2 || (uint)row > HalvesAcross - 2 || Vector3.Distance(place, corner) > 0.01f)
        {
            Log.Error($"A ground tile at {corner} lies on no place for tiles and is not solid.", collider);
            return;
        }

        Tile tile = new(collider, heights, corner.Y, column * HalfCells, row * HalfCells);
        int first = (row * HalvesAcross) + column;
        _quarters[first] = _quarters[first + 1] = _quarters[first + HalvesAcross] = _quarters[first + HalvesAcross + 1] = tile;
    }

    public void Remove(GroundCollider collider)
    {
        Tile? tile = Array.Find(_quarters, t => t is not null && ReferenceEquals(t.Collider, collider));
        if (tile is null)
        {
            return;
        }

        for (int i = 0; i < _quarters.Length; i++)
        {
            _quarters[i] = ReferenceEquals(_quarters[i], tile) ? null : _quarters[i];
        }

        // What slept on this tile would hang in the air.
        float x = (tile.FirstX * CellSize) - Edge;
        float z = (tile.FirstZ * CellSize) - Edge;
        const float margin = 20;
        foreach (Body body in Simulation.Bodies)
        {
            JVector at = body.Rigid!.Position;
            if (at.X > x - margin && at.X < x + GroundHeights.TileSize + margin && at.Z > z - margin && at.Z < z + GroundHeights.TileSize + margin)
            {
                body.Rigid.ClearContactCache();
                body.Rigid.SetActivationState(true);
            }
        }
    }

    /// <summary>The tile that a contact of the solver belongs to.</summary>
    public Collider? Owner(ulong shapeId)
    {
        ulong index = shapeId - _firstId;
        if (index >= CellsAcross * CellsAcross * 2)
        {
            return null;
        }

        int cell = (int)(index / 2);
        return TileAt(cell % CellsAcross, cell / CellsAcross) is { } tile ? tile.Collider : null;
    }

    public bool HeightAt(float x, float z, out float height)
    {
        height = 0;
        if (!TryGetCell(ToCell(x), ToCell(z), out Cell cell))
        {
            return false;
        }

        float u = ((x + Edge) / CellSize) - ToCell(x);
        float v = ((z + Edge) / CellSize) - ToCell(z);
        height = u + v <= 1
            ? cell.H00 + ((cell.H10 - cell.H00) * u) + ((cell.H01 - cell.H00) * v)
            : cell.H11 + ((cell.H01 - cell.H11) * (1 - u)) + ((cell.H10 - cell.H11) * (1 - v));
        return true;
    }

    /// <summary>Gives the solver the contacts of a body's shape with the triangles below it.</summary>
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

    /// <summary>The tiles that a shape reaches into, at most four for anything of a sane size.</summary>
    public int FindOverlaps<T>(in T shape, in JQuaternion rotation, in JVector position, in JBoundingBox box, Collider? asking, int layerMask, Span<Collider> into)
        where T : ISupportMappable
    {
        int count = 0;
        int lastX = ToCell(box.Max.X);
        int lastZ = ToCell(box.Max.Z);
        for (int z = ToCell(box.Min.Z); z <= lastZ; z++)
        {
            for (int x = ToCell(box.Min.X); x <= lastX && count < into.Length; x++)
            {
                if (!TryGetCell(x, z, out Cell cell) || box.Min.Y > cell.Top)
                {
                    continue;
                }

                Collider tile = TileAt(x, z)!.Collider;
                if (IsIn(into[..count], tile) || (layerMask >> tile.SceneObject.Layer & 1) == 0
                    || (asking && !LayerTable.Meet(asking, tile)))
                {
                    continue;
                }

                cell.GetCorners(x, z, out JVector a, out JVector b, out JVector c, out JVector d);
                a -= position;
                b -= position;
                c -= position;
                d -= position;
                if (NarrowPhase.Overlap(new GroundPrism(a, c, b), shape, rotation, JVector.Zero)
                    || NarrowPhase.Overlap(new GroundPrism(b, c, d), shape, rotation, JVector.Zero))
                {
                    into[count++] = tile;
                }
            }
        }

        return count;
    }

    /// <summary>Only from above: whoever is below the ground looks out freely.</summary>
    public bool RayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        normal = default;
        lambda = 0;
        float from = 0;
        float to = float.MaxValue;
        if (!Clip(origin.X, direction.X, -Edge, Edge, ref from, ref to) || !Clip(origin.Z, direction.Z, -Edge, Edge, ref from, ref to)
            || !Clip(origin.Y, direction.Y, Lowest, Highest, ref from, ref to))
        {
            return false;
        }

        const float blockSize = CellSize * GroundHeights.BlockCells;
        GridWalk blocks = new(origin, direction, from, blockSize, CellsAcross / GroundHeights.BlockCells);
        while (from <= to && blocks.IsInside)
        {
            float leave = MathF.Min(blocks.Leave, to);
            if (MayHit(blocks.X, blocks.Z, origin.Y + (direction.Y * from), origin.Y + (direction.Y * leave))
                && RayCastBlock(origin, direction, from, leave, ref normal, ref lambda))
            {
                return true;
            }

            from = leave;
            blocks.Next();
        }

        return false;
    }

    private bool RayCastBlock(in JVector origin, in JVector direction, float from, float to, ref JVector normal, ref float lambda)
    {
        GridWalk cells = new(origin, direction, from, CellSize, CellsAcross);
        while (from <= to && cells.IsInside)
        {
            float leave = cells.Leave;
            if (TryGetCell(cells.X, cells.Z, out Cell cell) && RayCastCell(cell, cells.X, cells.Z, origin, direction, ref normal, ref lambda))
            {
                HitTile = TileAt(cells.X, cells.Z)!.Collider;
                return true;
            }

            from = leave;
            cells.Next();
        }

        return false;
    }

    private static bool RayCastCell(in Cell cell, int x, int z, in JVector origin, in JVector direction, ref JVector normal, ref float lambda)
    {
        // A hair of overlap, so that no ray slips through between two triangles.
        const float seam = 1e-4f;
        float left = (x * CellSize) - Edge;
        float near = (z * CellSize) - Edge;
        float best = float.MaxValue;
        for (int half = 0; half < 2; half++)
        {
            bool isFirst = half == 0;
            float slopeX = (isFirst ? cell.H10 - cell.H00 : cell.H11 - cell.H01) / CellSize;
            float slopeZ = (isFirst ? cell.H01 - cell.H00 : cell.H11 - cell.H10) / CellSize;
            float approach = direction.Y - (slopeX * direction.X) - (slopeZ * direction.Z);
            if (approach >= 0)
            {
                continue;
            }

            float cornerX = isFirst ? left : left + CellSize;
            float cornerZ = isFirst ? near : near + CellSize;
            float cornerY = isFirst ? cell.H00 : cell.H11;
            float t = (cornerY + (slopeX * (origin.X - cornerX)) + (slopeZ * (origin.Z - cornerZ)) - origin.Y) / approach;
            if (t < 0 || t >= best)
            {
                continue;
            }

            float u = (origin.X + (direction.X * t) - left) / CellSize;
            float v = (origin.Z + (direction.Z * t) - near) / CellSize;
            if (u < -seam || v < -seam || u > 1 + seam || v > 1 + seam || (isFirst ? u + v > 1 + seam : u + v < 1 - seam))
            {
                continue;
            }

            best = t;
            normal = new JVector(-slopeX, 1, -slopeZ);
        }

        if (best == float.MaxValue)
        {
            return false;
        }

        normal = JVector.Normalize(normal);
        lambda = best;
        return true;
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

    private bool MayHit(int blockX, int blockZ, float enterHeight, float leaveHeight)
    {
        if (TileAt(blockX * GroundHeights.BlockCells, blockZ * GroundHeights.BlockCells) is not { } tile
            || (Asking ? !Asking.MayStandOn(tile.Collider) : (LayerMask >> tile.Collider.SceneObject.Layer & 1) == 0))
        {
            return false;
        }

        int row = blockZ - (tile.FirstZ / GroundHeights.BlockCells);
        int column = blockX - (tile.FirstX / GroundHeights.BlockCells);
        (float low, float high) = tile.Heights.Ranges[(row * GroundHeights.Blocks) + column];
        const float margin = 0.01f;
        return MathF.Min(enterHeight, leaveHeight) <= high + tile.Base + margin && MathF.Max(enterHeight, leaveHeight) >= low + tile.Base - margin;
    }

    private bool TryGetCell(int x, int z, out Cell cell)
    {
        if (TileAt(x, z) is not { } tile)
        {
            cell = default;
            return false;
        }

        float[] heights = tile.Heights.Values;
        int corner = ((z - tile.FirstZ) * GroundHeights.Samples) + x - tile.FirstX;
        cell = new Cell(
            heights[corner] + tile.Base,
            heights[corner + 1] + tile.Base,
            heights[corner + GroundHeights.Samples] + tile.Base,
            heights[corner + GroundHeights.Samples + 1] + tile.Base);
        return true;
    }

    private Tile? TileAt(int cellX, int cellZ) => (uint)cellX < CellsAcross && (uint)cellZ < CellsAcross
        ? _quarters[(cellZ / HalfCells * HalvesAcross) + (cellX / HalfCells)]
        : null;

    private static bool IsIn(ReadOnlySpan<Collider> found, Collider tile)
    {
        foreach (Collider collider in found)
        {
            if (ReferenceEquals(collider, tile))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>-1 and one past the end stand for all that lies outside: a huge shape must not walk over cells that are none.</summary>
    private static int ToCell(float coordinate) => (int)Math.Clamp(MathF.Floor((coordinate + Edge) / CellSize), -1, CellsAcross);

    /// <summary>Metres from the line through two corners, seen from above; the sign tells the side.</summary>
    private static float SideOf(in JVector a, in JVector b, in JVector point)
    {
        float x = b.X - a.X;
        float z = b.Z - a.Z;
        return ((x * (point.Z - a.Z)) - (z * (point.X - a.X))) / MathF.Sqrt((x * x) + (z * z));
    }

    private static bool Clip(float origin, float direction, float low, float high, ref float from, ref float to)
    {
        if (MathF.Abs(direction) < 1e-9f)
        {
            return origin >= low && origin <= high;
        }

        float enter = (low - origin) / direction;
        float leave = (high - origin) / direction;
        from = MathF.Max(from, MathF.Min(enter, leave));
        to = MathF.Min(to, MathF.Max(enter, leave));
        return from <= to;
    }

    /// <summary>Its heights count from <paramref name="Base"/>, its cells from the first in the field.</summary>
    private sealed record Tile(GroundCollider Collider, GroundHeights Heights, float Base, int FirstX, int FirstZ);

    private readonly struct Cell(float h00, float h10, float h01, float h11)
    {
        public readonly float H00 = h00;
        public readonly float H10 = h10;
        public readonly float H01 = h01;
        public readonly float H11 = h11;

        public float Top => MathF.Max(MathF.Max(H00, H10), MathF.Max(H01, H11));

        public void GetCorners(int x, int z, out JVector a, out JVector b, out JVector c, out JVector d)
        {
            float left = (x * CellSize) - Edge;
            float near = (z * CellSize) - Edge;
            a = new JVector(left, H00, near);
            b = new JVector(left + CellSize, H10, near);
            c = new JVector(left, H01, near + CellSize);
            d = new JVector(left + CellSize, H11, near + CellSize);
        }
    }

    /// <summary>The squares of a grid that a ray crosses, in order.</summary>
    private struct GridWalk
    {
        private readonly int _count;
        private readonly int _stepX;
        private readonly int _stepZ;
        private readonly float _widthX;
        private readonly float _widthZ;
        private float _nextX;
        private float _nextZ;

        public GridWalk(in JVector origin, in JVector direction, float from, float size, int count)
        {
            _count = count;
            double x = ((double)origin.X + ((double)direction.X * from) + Edge) / size;
            double z = ((double)origin.Z + ((double)direction.Z * from) + Edge) / size;
            X = Math.Clamp((int)Math.Floor(x), 0, count - 1);
            Z = Math.Clamp((int)Math.Floor(z), 0, count - 1);
            _stepX = direction.X > 0 ? 1 : -1;
            _stepZ = direction.Z > 0 ? 1 : -1;
            _widthX = direction.X == 0 ? 0 : size / MathF.Abs(direction.X);
            _widthZ = direction.Z == 0 ? 0 : size / MathF.Abs(direction.Z);
            _nextX = direction.X == 0 ? float.MaxValue : (((X + (_stepX > 0 ? 1 : 0)) * size) - Edge - origin.X) / direction.X;
            _nextZ = direction.Z == 0 ? float.MaxValue : (((Z + (_stepZ > 0 ? 1 : 0)) * size) - Edge - origin.Z) / direction.Z;
        }

        public int X { get; private set; }

        public int Z { get; private set; }

        public readonly bool IsInside => (uint)X < (uint)_count && (uint)Z < (uint)_count;

        /// <summary>Where along the ray the present square ends.</summary>
        public readonly float Leave => MathF.Min(_nextX, _nextZ);

        public void Next()
        {
            if (_nextX == float.MaxValue && _nextZ == float.MaxValue)
            {
                X = -1;
            }
            else if (_nextX < _nextZ)
            {
                _nextX += _widthX;
                X += _stepX;
            }
            else
            {
                _nextZ += _widthZ;
                Z += _stepZ;
            }
        }
    }
}
