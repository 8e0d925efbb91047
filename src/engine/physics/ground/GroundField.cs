using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>All ground tiles as one height field. It is one entry in the solver's tree, so a new tile is solid in the very next step.</summary>
internal sealed partial class GroundField : IDynamicTreeProxy, IRayCastable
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
}
