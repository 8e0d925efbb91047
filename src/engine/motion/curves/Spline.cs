using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Motion;

/// <summary>A smooth open line through its knots that can be walked at an even pace.</summary>
public sealed class Spline
{
    private const int StepsPerSegment = 32;

    private readonly List<Vector3> _knots = [];
    private readonly List<float> _lengths = [];
    private bool _isMeasured;

    /// <summary>Setting a knot, as well as adding one, bends the line anew.</summary>
    public Vector3 this[int index]
    {
        get => _knots[index];
        set
        {
            _knots[index] = value;
            _isMeasured = false;
        }
    }

    public int KnotCount => _knots.Count;

    public int SegmentCount => Math.Max(0, _knots.Count - 1);

    /// <summary>Metres along the line; 0 with fewer than two knots.</summary>
    public float Length
    {
        get
        {
            Measure();
            return _lengths.Count == 0 ? 0 : _lengths[^1];
        }
    }

    public void Clear()
    {
        _knots.Clear();
        _isMeasured = false;
    }

    public void Add(Vector3 knot)
    {
        _knots.Add(knot);
        _isMeasured = false;
    }

    /// <summary>Where one comes to after a share of the whole length, 0 to 1.</summary>
    public SplinePoint Evaluate(float share)
    {
        (int segment, float part) = Find(share);
        if (SegmentCount == 0)
        {
            return new SplinePoint(0, _knots.Count == 0 ? default : _knots[0], Vector3.UnitZ, Vector3.UnitY);
        }

        Vector3 tangent = Vectors.Normalise(Direction(segment, part));
        if (tangent == default)
        {
            tangent = Vector3.UnitZ;
        }

        Vector3 up = Vectors.Normalise(Vector3.UnitY - (tangent * tangent.Y));
        return new SplinePoint(segment, Place(segment, part), tangent, up == default ? Vector3.UnitZ : up);
    }

    /// <summary>The segment between two knots that holds a share of the whole length.</summary>
    public int SegmentAt(float share) => Find(share).Segment;

    private (int Segment, float Part) Find(float share)
    {
        Measure();
        if (SegmentCount == 0)
        {
            return default;
        }

        float wanted = MathEx.Clamp01(share) * _lengths[^1];
        int at = CollectionsMarshal.AsSpan(_lengths).BinarySearch(wanted);
        int step = Math.Clamp(at >= 0 ? at : ~at - 1, 0, _lengths.Count - 2);
        float gap = _lengths[step + 1] - _lengths[step];
        float along = step + (gap > 0 ? (wanted - _lengths[step]) / gap : 0);
        int segment = Math.Min((int)(along / StepsPerSegment), SegmentCount - 1);
        return (segment, (along / StepsPerSegment) - segment);
    }

    private void Measure()
    {
        if (_isMeasured)
        {
            return;
        }

        _isMeasured = true;
        _lengths.Clear();
        if (SegmentCount == 0)
        {
            return;
        }

        _lengths.Add(0);
        Vector3 last = _knots[0];
        float length = 0;
        for (int step = 1; step <= SegmentCount * StepsPerSegment; step++)
        {
            int segment = (step - 1) / StepsPerSegment;
            Vector3 place = Place(segment, ((float)step / StepsPerSegment) - segment);
            length += Vector3.Distance(last, place);
            _lengths.Add(length);
            last = place;
        }
    }

    private Vector3 Place(int segment, float t)
    {
        Bend(segment, out Vector3 leave, out Vector3 arrive);
        float t2 = t * t;
        float t3 = t2 * t;
        return (_knots[segment] * ((2 * t3) - (3 * t2) + 1)) + (leave * (t3 - (2 * t2) + t))
            + (_knots[segment + 1] * ((3 * t2) - (2 * t3))) + (arrive * (t3 - t2));
    }

    private Vector3 Direction(int segment, float t)
    {
        Bend(segment, out Vector3 leave, out Vector3 arrive);
        float t2 = t * t;
        return ((_knots[segment + 1] - _knots[segment]) * (6 * (t - t2))) + (leave * ((3 * t2) - (4 * t) + 1)) + (arrive * ((3 * t2) - (2 * t)));
    }

    private void Bend(int segment, out Vector3 leave, out Vector3 arrive)
    {
        float length = Vector3.Distance(_knots[segment], _knots[segment + 1]);
        leave = Slope(segment) * length;
        arrive = Slope(segment + 1) * length;
    }

    /// <summary>Direction per metre at a knot. Each side counts by the nearness of its neighbour, so that uneven knots make no loops.</summary>
    private Vector3 Slope(int knot)
    {
        Vector3 before = knot > 0 ? _knots[knot] - _knots[knot - 1] : default;
        Vector3 after = knot + 1 < _knots.Count ? _knots[knot + 1] - _knots[knot] : default;
        float toBefore = before.Length();
        float toAfter = after.Length();
        if (toBefore < Vectors.Shortest || toAfter < Vectors.Shortest)
        {
            return Vectors.Normalise(before + after);
        }

        return ((before / toBefore * toAfter) + (after / toAfter * toBefore)) / (toBefore + toAfter);
    }
}
