using System.Numerics;

namespace Tovan.Engine.Motion;

/// <summary>Where a timeline's subject stands at a time.</summary>
[ContentRecord]
public sealed class TimelineKey
{
    /// <summary>Seconds from the start.</summary>
    public float At { get; set; }

    /// <summary>In the space of the timeline's object.</summary>
    public Vector3 Place { get; set; }

    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>Degrees, for a subject with a virtual camera; 0 leaves its lens alone.</summary>
    public float FieldOfView { get; set; }
}
