namespace Tovan.Engine.Physics;

/// <summary>One tile of the ground. Its object stands at the tile's corner with the smallest x and z, on a multiple of the tile size.</summary>
public sealed class GroundCollider : Collider
{
    public GroundHeights? Heights { get; set; }
}
