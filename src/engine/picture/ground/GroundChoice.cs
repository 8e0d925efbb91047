using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>Chooses the squares that cover the land for one view: small ones near it, large ones far away.</summary>
public sealed class GroundChoice
{
    /// <summary>Largest squares to each side of the one the camera is in.</summary>
    private const int RootReach = 1;

    private readonly List<GroundSquare> _chosen = [];
    private readonly Comparison<GroundSquare> _byDistance;
    private Vector3 _eye;
    private float _detail;

    public GroundChoice() => _byDistance = (a, b) => DistanceTo(a).CompareTo(DistanceTo(b));

    /// <summary>Those in the view, the nearest first.</summary>
    public List<GroundSquare> Chosen => _chosen;

    /// <summary>The land around the eye is still on its way: it has jumped.</summary>
    public bool IsCoarse { get; private set; }

    public void Choose(GroundSquares squares, SceneView view, float detail)
    {
        _chosen.Clear();
        IsCoarse = true;
        _eye = view.Eye;
        _detail = detail;
        float rootSize = GroundTables.SmallestSize * (1 << (GroundTables.Levels - 1));
        int column = (int)MathF.Floor(_eye.X / rootSize);
        int row = (int)MathF.Floor(_eye.Z / rootSize);

        // From the eye outwards: what is asked for first is there first.
        const int side = (2 * RootReach) + 1;
        for (int i = 0; i < side * side; i++)
        {
            int at = (i + (side * side / 2)) % (side * side);
            Choose(squares, view, squares.Find(0, column + (at % side) - RootReach, row + (at / side) - RootReach));
        }

        _chosen.Sort(_byDistance);
    }

    public float DistanceTo(GroundSquare square) => DistanceTo(square.West, square.South, square.Size);

    private void Choose(GroundSquares squares, SceneView view, GroundSquare? square)
    {
        if (square is null || !square.IsReady)
        {
            return;
        }

        if (square.Level < GroundTables.Levels - 1 && DistanceTo(square) < _detail * square.Size && ChooseQuarters(squares, view, square))
        {
            return;
        }

        if (square.Level == GroundTables.Levels - 1 && DistanceTo(square) == 0)
        {
            IsCoarse = false;
        }

        Vector3 low = new(square.West, square.Lowest - (square.Size * 0.02f), square.South);
        Vector3 high = new(square.West + square.Size, square.Highest, square.South + square.Size);
        if (view.Sees(Bounds.FromMinMax(low, high)))
        {
            _chosen.Add(square);
        }
    }

    private static GroundSquare? Quarter(GroundSquares squares, GroundSquare square, int quarter) =>
        squares.Find(square.Level + 1, (square.Column * 2) + (quarter & 1), (square.Row * 2) + (quarter >> 1));

    /// <summary>All four or none: else there would be a hole or two grounds at once.</summary>
    private bool ChooseQuarters(GroundSquares squares, SceneView view, GroundSquare square)
    {
        bool areReady = true;
        for (int i = 0; i < 4; i++)
        {
            areReady &= Quarter(squares, square, i) is { IsReady: true };
        }

        int nearest = (_eye.X > square.West + (square.Size / 2) ? 1 : 0) | (_eye.Z > square.South + (square.Size / 2) ? 2 : 0);
        for (int i = 0; areReady && i < 4; i++)
        {
            Choose(squares, view, Quarter(squares, square, nearest ^ i));
        }

        return areReady;
    }

    private float DistanceTo(float west, float south, float size)
    {
        float x = MathF.Max(0, MathF.Abs(west + (size / 2) - _eye.X) - (size / 2));
        float z = MathF.Max(0, MathF.Abs(south + (size / 2) - _eye.Z) - (size / 2));
        return MathF.Sqrt((x * x) + (z * z));
    }
}
