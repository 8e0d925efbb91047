using System.Numerics;

namespace Tovan.Engine.Minimap;

/// <summary>A line through places of the world, drawn on a map.</summary>
public sealed class MinimapLine : MapMark
{
    private Vector3[] _positions = [];
    private int _count;

    /// <summary>Metres on the map.</summary>
    public float Width { get; set; } = 8;

    public ReadOnlySpan<Vector3> Positions => _positions.AsSpan(0, _count);

    /// <summary>Takes a copy: callers use one buffer for many lines, several times a second.</summary>
    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        if (positions.Length > _positions.Length)
        {
            _positions = new Vector3[positions.Length];
        }

        positions.CopyTo(_positions);
        _count = positions.Length;
    }

    public void Clear() => _count = 0;
}
