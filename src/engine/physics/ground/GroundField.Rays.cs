/*
 * Casts a ray at the height field in two passes: RayCast clips it to the field and walks blocks of
 * cells, and RayCastBlock walks the cells of a block that MayHit lets through. Both walks use
 * GridWalk and go in the ray's order, so the first cell with a hit ends the search. Asking or
 * LayerMask must be set before the cast, as they decide which tiles count. HitTile is written only
 * on a hit and stays until the next one.
 */
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <content>Where rays meet the ground: the blocks of cells that cannot are passed over.</content>
internal sealed partial class GroundField
{
    /// <summary>Only from above: whoever is below the ground looks out freely.</summary>
    public bool RayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        normal = default;
        lambda = 0;
        // Starting at zero leaves out all that lies behind the origin; each Clip then narrows the
        // stretch further.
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
            // The ray is straight, so its heights on entering and leaving bound all heights within
            // the block.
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
                // TryGetCell has succeeded for this cell, so there is a tile.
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
            // The cell is split along the line from H10 to H01. The first half is measured from
            // H00, the second from H11, each with its own slopes.
            float slopeX = (isFirst ? cell.H10 - cell.H00 : cell.H11 - cell.H01) / CellSize;
            float slopeZ = (isFirst ? cell.H01 - cell.H00 : cell.H11 - cell.H10) / CellSize;
            // How fast the ray's height changes against the plane's along its way. Zero or more
            // means it runs along the ground or out of it, and no division by zero follows.
            float approach = direction.Y - (slopeX * direction.X) - (slopeZ * direction.Z);
            if (approach >= 0)
            {
                continue;
            }

            float cornerX = isFirst ? left : left + CellSize;
            float cornerZ = isFirst ? near : near + CellSize;
            float cornerY = isFirst ? cell.H00 : cell.H11;
            // The gap in height at the origin over the speed of approach: flat ground at 2, an
            // origin at 10 and a direction of -2 give (2 - 10) / -2 = 4.
            float t = (cornerY + (slopeX * (origin.X - cornerX)) + (slopeZ * (origin.Z - cornerZ)) - origin.Y) / approach;
            if (t < 0 || t >= best)
            {
                continue;
            }

            float u = (origin.X + (direction.X * t) - left) / CellSize;
            float v = (origin.Z + (direction.Z * t) - near) / CellSize;
            // The plane has no end, so the hit must also lie in the cell and on the right side of
            // the line u + v = 1.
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

    private bool MayHit(int blockX, int blockZ, float enterHeight, float leaveHeight)
    {
        // While a wheel asks, its own rule replaces the layer mask. A block without a tile cannot
        // be hit.
        if (TileAt(blockX * GroundHeights.BlockCells, blockZ * GroundHeights.BlockCells) is not { } tile
            || (Asking ? !Asking.MayStandOn(tile.Collider) : (LayerMask >> tile.Collider.SceneObject.Layer & 1) == 0))
        {
            return false;
        }

        // Ranges are stored per tile, so the block is counted from the tile's first one.
        int row = blockZ - (tile.FirstZ / GroundHeights.BlockCells);
        int column = blockX - (tile.FirstX / GroundHeights.BlockCells);
        (float low, float high) = tile.Heights.Ranges[(row * GroundHeights.Blocks) + column];
        const float margin = 0.01f;
        // Ranges count from the tile's base. With a range of 0 to 3 on base 10, a ray falling from
        // 20 to 12.5 may hit, as 12.5 is below 13.01; one that stays above that is passed over.
        return MathF.Min(enterHeight, leaveHeight) <= high + tile.Base + margin && MathF.Max(enterHeight, leaveHeight) >= low + tile.Base - margin;
    }

    private static bool Clip(float origin, float direction, float low, float high, ref float from, ref float to)
    {
        // A ray along the slab never crosses its sides: it is inside for good or not at all, and
        // the stretch stays as it is.
        if (MathF.Abs(direction) < 1e-9f)
        {
            return origin >= low && origin <= high;
        }

        float enter = (low - origin) / direction;
        float leave = (high - origin) / direction;
        // A negative direction meets the high side first, hence Min and Max: origin 5, direction
        // -1 and a slab from 0 to 3 give the stretch 2 to 5.
        from = MathF.Max(from, MathF.Min(enter, leave));
        to = MathF.Min(to, MathF.Max(enter, leave));
        return from <= to;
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
            // Double precision keeps the starting square right where a long way along the ray
            // would round too coarsely.
            double x = ((double)origin.X + ((double)direction.X * from) + Edge) / size;
            double z = ((double)origin.Z + ((double)direction.Z * from) + Edge) / size;
            // A ray that enters just on the field's edge may round to a square outside, which
            // would end the walk at once.
            X = Math.Clamp((int)Math.Floor(x), 0, count - 1);
            Z = Math.Clamp((int)Math.Floor(z), 0, count - 1);
            _stepX = direction.X > 0 ? 1 : -1;
            _stepZ = direction.Z > 0 ? 1 : -1;
            // How far along the ray one square reaches on this axis.
            _widthX = direction.X == 0 ? 0 : size / MathF.Abs(direction.X);
            _widthZ = direction.Z == 0 ? 0 : size / MathF.Abs(direction.Z);
            // The next line crossed is the far side of the square going up and the near side going
            // down. An axis the ray does not move on is never next.
            _nextX = direction.X == 0 ? float.MaxValue : (((X + (_stepX > 0 ? 1 : 0)) * size) - Edge - origin.X) / direction.X;
            _nextZ = direction.Z == 0 ? float.MaxValue : (((Z + (_stepZ > 0 ? 1 : 0)) * size) - Edge - origin.Z) / direction.Z;
        }

        public int X { get; private set; }

        public int Z { get; private set; }

        /// <summary>
        /// As unsigned numbers, negative squares become huge and fail the same test.
        /// </summary>
        public readonly bool IsInside => (uint)X < (uint)_count && (uint)Z < (uint)_count;

        /// <summary>Where along the ray the present square ends.</summary>
        public readonly float Leave => MathF.Min(_nextX, _nextZ);

        public void Next()
        {
            if (_nextX == float.MaxValue && _nextZ == float.MaxValue)
            {
                // A vertical ray stays in one square for good; stepping outside ends the walk
                // after it.
                X = -1;
            }
            else if (_nextX < _nextZ)
            {
                _nextX += _widthX;
                X += _stepX;
            }
            else
            {
                // Through a corner exactly, z steps first and x follows with a stretch of no
                // length.
                _nextZ += _widthZ;
                Z += _stepZ;
            }
        }
    }
}
