using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The sound of hitting or scraping such things, this hard.</summary>
[ContentRecord]
public struct ColissionEvent
{
    public string? EventRef;
    public AudioTag[] TagsMask;

    /// <summary>m/s.</summary>
    public float MinMagnitudeCollision;

    /// <summary>m/s; from here on the next entry counts. 0 is no end.</summary>
    public float MaxMagnitudeCollision;

    internal readonly float End => MaxMagnitudeCollision > 0 ? MaxMagnitudeCollision : float.PositiveInfinity;

    internal readonly bool Covers(AudioTag tag, float magnitude) =>
        TagsMask is not null && Array.IndexOf(TagsMask, tag) >= 0 && magnitude >= MinMagnitudeCollision && magnitude < End;
}
