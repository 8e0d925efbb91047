using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.World;

/// <summary>What cars drive on in one square of the world. Its object stands at the square's corner with the smallest x and z.</summary>
public sealed class GroundTile : Component
{
    protected override void OnCreated()
    {
        float[] heights = new float[GroundHeights.Samples * GroundHeights.Samples];
        WorldLand.Land.SampleHeights(Transform.Position.X, Transform.Position.Z, GroundHeights.CellSize, GroundHeights.Samples, GroundHeights.Samples, heights);
        SceneObject.AddComponent<GroundCollider>().Heights = new GroundHeights(heights);
    }
}
