using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Shows the shape of the ground on the same object: how steep it is, with lines of equal height.</summary>
public sealed class BuiltinTerrainPreview : Component
{
    public GroundRenderer? Terrain { get; private set; }

    public string Shader { get; set; } = "groundshape";

    protected override void OnStarted()
    {
        Terrain = GetComponent<GroundRenderer>();
        if (Terrain)
        {
            Terrain.Shader = Shader;
        }
    }
}
