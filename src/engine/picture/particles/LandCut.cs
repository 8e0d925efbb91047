using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>An oblong of the map, cut along the land's triangles: each piece lies flat on one of them, so that no ground rises through it.</summary>
internal sealed class LandCut
{
    /// <summary>Four corners, and one more for each line that may cut them.</summary>
    private const int MostCorners = 10;

    private Vector3[] _points = new Vector3[64];
    private uint[] _indices = new uint[96];
    private int _count;
    private int _indexCount;

    /// <summary>From here the points count: floats of the whole map would leave gaps between the pieces.</summary>
    public Vector3 Origin { get; private set; }

    public ReadOnlySpan<Vector3> Points => _points.AsSpan(0, _count);

    public ReadOnlySpan<uint> Indices => _indices.AsSpan(0, _indexCount);

    public float Highest { get; private set; }

    /// <param name="corners">On the map, in their order around it.</param>
    public void LayOnLand(Land land, ReadOnlySpan<Vector2> corners)
    {
        // In cells from the one at its lowest corner.
        Vector2 low = Vector2.Min(Vector2.Min(corners[0], corners[1]), Vector2.Min(corners[2], corners[3])) / Land.CellSize;
        (int west, int south) = ((int)MathF.Floor(low.X), (int)MathF.Floor(low.Y));
        Begin(new Vector3(west * Land.CellSize, land.CornerAt(west, south), south * Land.CellSize));
        Span<Vector2> outline = stackalloc Vector2[corners.Length];
        Vector2 high = default;
        for (int i = 0; i < corners.Length; i++)
        {
            outline[i] = (corners[i] - Vectors.OnMap(Origin)) / Land.CellSize;
            high = Vector2.Max(high, outline[i]);
        }

        Span<Vector2> cut = stackalloc Vector2[MostCorners];
        Span<Vector2> strip = stackalloc Vector2[MostCorners];
        Span<Vector2> cell = stackalloc Vector2[MostCorners];
        for (int column = 0; column < high.X; column++)
        {
            int inStrip = Cut(cut[..Cut(outline, cut, Vector2.UnitX, column + 1)], strip, -Vector2.UnitX, -column);
            for (int row = 0; row < high.Y; row++)
            {
                int inCell = Cut(cut[..Cut(strip[..inStrip], cut, Vector2.UnitY, row + 1)], cell, -Vector2.UnitY, -row);
                if (inCell < 3)
                {
                    continue;
                }

                Vector2 corner = new(column, row);
                float near = land.CornerAt(west + column, south + row) - Origin.Y;
                float right = land.CornerAt(west + column + 1, south + row) - Origin.Y;
                float far = land.CornerAt(west + column, south + row + 1) - Origin.Y;
                float across = land.CornerAt(west + column + 1, south + row + 1) - Origin.Y;
                Add(cut[..Cut(cell[..inCell], cut, Vector2.One, column + row + 1)], corner, near, new Vector2(right - near, far - near));
                Add(cut[..Cut(cell[..inCell], cut, -Vector2.One, -(column + row + 1))], corner, right + far - across, new Vector2(across - far, across - right));
            }
        }
    }

    /// <summary>In one piece.</summary>
    /// <param name="point">Of the floor.</param>
    public void LayOnFloor(Vector3 point, Vector3 normal, ReadOnlySpan<Vector2> corners)
    {
        Begin(point);
        Span<Vector2> cells = stackalloc Vector2[corners.Length];
        for (int i = 0; i < corners.Length; i++)
        {
            cells[i] = (corners[i] - Vectors.OnMap(point)) / Land.CellSize;
        }

        Add(cells, default, 0, -Vectors.OnMap(normal) * (Land.CellSize / MathF.Max(normal.Y, 0.3f)));
    }

    /// <summary>Keeps what lies on one side of a line.</summary>
    private static int Cut(ReadOnlySpan<Vector2> corners, Span<Vector2> into, Vector2 outwards, float limit)
    {
        int count = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 here = corners[i];
            Vector2 next = corners[(i + 1) % corners.Length];
            float inside = limit - Vector2.Dot(here, outwards);
            float nextInside = limit - Vector2.Dot(next, outwards);
            if (inside >= 0)
            {
                into[count++] = here;
            }

            if ((inside > 0 && nextInside < 0) || (inside < 0 && nextInside > 0))
            {
                into[count++] = here + ((next - here) * (inside / (inside - nextInside)));
            }
        }

        return count;
    }

    private void Begin(Vector3 origin)
    {
        Origin = origin;
        Highest = float.MinValue;
        _count = _indexCount = 0;
    }

    /// <param name="corner">Where the plane has its first height; <paramref name="rise"/> is what it gains in a cell.</param>
    private void Add(ReadOnlySpan<Vector2> piece, Vector2 corner, float height, Vector2 rise)
    {
        if (piece.Length < 3)
        {
            return;
        }

        if (_count + piece.Length > _points.Length || _indexCount + (piece.Length * 3) > _indices.Length)
        {
            Array.Resize(ref _points, _points.Length * 2);
            Array.Resize(ref _indices, _indices.Length * 2);
        }

        for (uint i = 2; i < piece.Length; i++)
        {
            _indices[_indexCount++] = (uint)_count;
            _indices[_indexCount++] = (uint)_count + i - 1;
            _indices[_indexCount++] = (uint)_count + i;
        }

        foreach (Vector2 place in piece)
        {
            float y = height + Vector2.Dot(place - corner, rise);
            Highest = MathF.Max(Highest, Origin.Y + y);
            _points[_count++] = new Vector3(place.X * Land.CellSize, y, place.Y * Land.CellSize);
        }
    }
}
