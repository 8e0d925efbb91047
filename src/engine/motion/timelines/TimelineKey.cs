using System.Numerics;

namespace Tovan.Engine.Motion;

/// <summary>Where a timeline's subject stands at a time.</summary>
[ContentRecord]
public sealed class TimelineKey
{
    /// <summary>Seconds from the start.</summary>
    public float At { get; set; }

    /// <summary>A node to stand at, wherever it has been moved to; without one <see cref="Place"/> counts.</summary>
    public Transform? Anchor { get; set; }

    /// <summary>In the space of the timeline's object, or of its parent when it moves itself.</summary>
    public Vector3 Place { get; set; }

    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>Degrees, for a subject that is a camera; 0 leaves its lens alone.</summary>
    public float FieldOfView { get; set; }

    /// <summary>As <see cref="VirtualCamera.KeepsWidth"/>, for films that end in a view that does not.</summary>
    public bool KeepsWidth { get; set; }
}
