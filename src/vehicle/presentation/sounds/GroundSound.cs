using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What tyres sound like on one kind of ground.</summary>
[ContentRecord]
public sealed class GroundSound
{
    public GroundType GroundType;

    /// <summary>Other kinds that sound alike.</summary>
    public GroundType[] AlsoFor = [];

    public string? GroundEvent;
}
