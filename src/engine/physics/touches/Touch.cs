using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Two colliders that touch or overlap, from the first step they do to the last.</summary>
internal sealed class Touch
{
    private readonly ContactPoint[] _points = new ContactPoint[Contact.MostPoints];
    private int _pointCount;

    public Collider A { get; private set; } = null!;

    public Collider B { get; private set; } = null!;

    /// <summary>Two solids; else one of them is a trigger.</summary>
    public bool IsContact { get; set; }

    /// <summary>Enter and exit only.</summary>
    public bool IsQuiet { get; set; }

    public long LastStep { get; set; }

    /// <summary>One side was switched off: nobody is told any more.</summary>
    public bool IsForgotten { get; set; }

    /// <summary>B's minus A's.</summary>
    public Vector3 RelativeVelocity { get; set; }

    /// <summary>N·s on A.</summary>
    public Vector3 Impulse { get; set; }

    public void Start(Collider a, Collider b)
    {
        A = a;
        B = b;
        IsForgotten = false;
        a.TouchCount++;
        b.TouchCount++;
    }

    public void End()
    {
        A.TouchCount--;
        B.TouchCount--;
    }

    /// <summary>A touch that waits for its next use must not keep a whole match in memory.</summary>
    public void LetGo() => (A, B) = (null!, null!);

    public void ClearPoints()
    {
        _pointCount = 0;
        RelativeVelocity = Impulse = default;
    }

    /// <param name="normal">From B to A.</param>
    public void AddPoint(Vector3 point, Vector3 normal)
    {
        if (_pointCount < _points.Length)
        {
            _points[_pointCount++] = new ContactPoint(point, normal);
        }
    }

    public Contact SeenFrom(Collider own)
    {
        if (ReferenceEquals(own, A))
        {
            return new Contact(A, B, RelativeVelocity, Impulse, _points.AsSpan(0, _pointCount));
        }

        Span<ContactPoint> turned = stackalloc ContactPoint[_pointCount];
        for (int i = 0; i < _pointCount; i++)
        {
            turned[i] = new ContactPoint(_points[i].Point, -_points[i].Normal);
        }

        return new Contact(B, A, -RelativeVelocity, -Impulse, turned);
    }
}
