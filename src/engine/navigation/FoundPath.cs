using System.Numerics;

namespace Tovan.Engine.Navigation;

/// <summary>A search for a way and, once it is done, its answer.</summary>
public sealed class FoundPath(Vector3 from, Vector3 to)
{
    public Vector3 From { get; } = from;

    public Vector3 To { get; } = to;

    public bool IsDone { get; internal set; }

    /// <summary>No way was found: drive straight.</summary>
    public bool HasError { get; internal set; }

    /// <summary>From start to goal; empty while searching and after an error. Modifiers may replace it.</summary>
    public List<Vector3> Points { get; set; } = [];

    internal bool IsCancelled { get; set; }
}
