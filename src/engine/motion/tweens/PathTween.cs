/*
 * Begin measures the line from where the point then stands; each Step turns the eased share into a
 * distance along it, sets the point there and reports points reached.
 */
using System.Numerics;

namespace Tovan.Engine.Motion;

/// <summary>Leads a point along straight pieces at an even pace.</summary>
internal sealed class PathTween : Tween
{
    private readonly Func<Vector3> _get;
    private readonly Action<Vector3> _set;
    private readonly Action<int>? _onPoint;
    private readonly Vector3[] _points;
    /// <summary>
    /// Distance from the start to each point along the line; the first stays 0.
    /// </summary>
    private readonly float[] _lengths;
    private int _reached;

    public PathTween(Func<Vector3> get, Action<Vector3> set, ReadOnlySpan<Vector3> points, float seconds, Action<int>? onPoint, object? target)
        : base(seconds, target)
    {
        _get = get;
        _set = set;
        _onPoint = onPoint;
        // Slot 0 waits for the start, read in Begin.
        _points = [default, .. points];
        _lengths = new float[_points.Length];
    }

    private protected override void Begin()
    {
        _points[0] = _get();
        for (int i = 1; i < _points.Length; i++)
        {
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(_points[i - 1], _points[i]);
        }
    }

    private protected override void Step(float before, float now, float way)
    {
        float along = way * _lengths[^1];
        int piece = 1;
        // With lengths 0, 3, 3, 7 and 3 along, this stops at piece 3, skipping the piece without
        // length.
        while (piece < _points.Length - 1 && _lengths[piece] <= along)
        {
            piece++;
        }

        if (_points.Length > 1)
        {
            float length = _lengths[piece] - _lengths[piece - 1];
            // Lerp does not clamp, so a share above 1 carries on past the last point.
            _set(Vector3.Lerp(_points[piece - 1], _points[piece], length > 0 ? (along - _lengths[piece - 1]) / length : 1));
        }

        // The last point counts only at the very end: an ease may swing past it before.
        while (_reached < _points.Length - 1 && (now >= Seconds || (_reached < _points.Length - 2 && _lengths[_reached + 1] <= along)))
        {
            // Only ever rises, so a point is reported once even if the ease swings back.
            _reached++;
            _onPoint?.Invoke(_reached);
        }
    }
}
