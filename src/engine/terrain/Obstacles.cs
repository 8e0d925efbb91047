using System.Numerics;

namespace Tovan.Engine.Terrain;

/// <summary>What stands on a land and stops cars, as seen on the map. It never changes, so that several searches may ask at once.</summary>
public sealed class Obstacles
{
    /// <summary>Metres across a square of the index.</summary>
    private const float Square = 20;

    private readonly Footprint[] _all;
    private readonly Dictionary<(int, int), List<int>> _squares = [];

    public Obstacles(IEnumerable<Footprint> all)
    {
        _all = [.. all];
        for (int i = 0; i < _all.Length; i++)
        {
            Footprint one = _all[i];
            Vector2 up = new(-one.Right.Y, one.Right.X);
            Vector2 half = (Vector2.Abs(one.Right) * one.Half.X) + (Vector2.Abs(up) * one.Half.Y);
            ForSquares(one.Middle - half, one.Middle + half, square => (_squares.TryGetValue(square, out List<int>? there) ? there : _squares[square] = []).Add(i));
        }
    }

    /// <summary>None, as on open ground.</summary>
    public static Obstacles None { get; } = new([]);

    public int Count => _all.Length;

    /// <summary>True where something so wide gets straight through.</summary>
    public bool IsClear(Vector2 from, Vector2 to, float halfWidth)
    {
        // A long way lies in many squares that it never touches.
        int pieces = (int)(Vector2.Distance(from, to) / Square) + 1;
        Vector2 step = (to - from) / pieces;
        for (int i = 0; i < pieces; i++)
        {
            Vector2 start = from + (step * i);
            if (!IsPieceClear(start, start + step, halfWidth))
            {
                return false;
            }
        }

        return true;
    }

    private bool IsPieceClear(Vector2 from, Vector2 to, float halfWidth)
    {
        Vector2 low = Vector2.Min(from, to) - new Vector2(halfWidth);
        Vector2 high = Vector2.Max(from, to) + new Vector2(halfWidth);
        for (int z = Index(low.Y); z <= Index(high.Y); z++)
        {
            for (int x = Index(low.X); x <= Index(high.X); x++)
            {
                if (!_squares.TryGetValue((x, z), out List<int>? there))
                {
                    continue;
                }

                foreach (int i in there)
                {
                    if (_all[i].IsMet(from, to, halfWidth))
                    {
                        return false;
                    }
                }
            }
        }

        return true;
    }

    private static int Index(float metres) => (int)MathF.Floor(metres / Square);

    private static void ForSquares(Vector2 low, Vector2 high, Action<(int, int)> visit)
    {
        for (int z = Index(low.Y); z <= Index(high.Y); z++)
        {
            for (int x = Index(low.X); x <= Index(high.X); x++)
            {
                visit((x, z));
            }
        }
    }

    /// <summary>A box on the map.</summary>
    /// <param name="Right">Along its width, of length 1.</param>
    /// <param name="Half">Half its width and depth in metres.</param>
    public readonly record struct Footprint(Vector2 Middle, Vector2 Right, Vector2 Half)
    {
        /// <summary>True where something that drives straight on would touch it.</summary>
        public bool IsMet(Vector2 from, Vector2 to, float halfWidth)
        {
            Vector2 start = Local(from);
            Vector2 way = Local(to) - start;
            Vector2 half = Half + new Vector2(halfWidth);
            float enters = 0;
            float leaves = 1;
            return Cut(start.X, way.X, half.X, ref enters, ref leaves) && Cut(start.Y, way.Y, half.Y, ref enters, ref leaves);
        }

        private Vector2 Local(Vector2 place)
        {
            Vector2 way = place - Middle;
            return new Vector2(Vector2.Dot(way, Right), (way.Y * Right.X) - (way.X * Right.Y));
        }

        /// <summary>Leaves only the part of the way that lies between the two sides.</summary>
        private static bool Cut(float start, float way, float half, ref float enters, ref float leaves)
        {
            if (MathF.Abs(way) < 1e-5f)
            {
                return MathF.Abs(start) < half;
            }

            (float one, float other) = ((-half - start) / way, (half - start) / way);
            enters = MathF.Max(enters, MathF.Min(one, other));
            leaves = MathF.Min(leaves, MathF.Max(one, other));
            return enters < leaves;
        }
    }
}
