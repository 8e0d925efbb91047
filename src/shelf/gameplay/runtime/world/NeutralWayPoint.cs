namespace Tovan.Vantorra.GamePlay;

/// <summary>Where a wandering thing is at one moment of its way: metres from its place, and seconds since it set out.</summary>
public record struct NeutralWayPoint(float x, float z, float time);
