/*
 * Hands the ground's two texture arrays and one vector for each layer to the shared shader values
 * when the component starts. Values set later reach the shaders only through another call of
 * Initialize.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Tells every shader what the layers of the ground look like.</summary>
public sealed class TerrainLayers : Component
{
    public const int MaxLayers = 16;

    private static readonly Vector4 s_unused = new(1, 1, 0.5f, 0);

    /// <summary>Colours and smoothness, one layer above the other.</summary>
    public Texture? RgbsArray { get; set; }

    /// <summary>Normals, openness and height.</summary>
    public Texture? NohArray { get; set; }

    public float TilingScale { get; set; } = 1;

    public LayerRuntimeProperty[]? LayerProperties { get; set; }

    /// <summary>Again, after a change.</summary>
    public void Initialize()
    {
        InitializeTextures();
        InitializeLayerProperties();
    }

    protected override void OnStarted() => Initialize();

    private void InitializeTextures()
    {
        Material.Shared.SetTexture("_Terrain_RgbsArray", RgbsArray);
        Material.Shared.SetTexture("_Terrain_NohArray", NohArray);
    }

    private void InitializeLayerProperties()
    {
        // Goes on to MaxLayers at least, so a slot past the end of the array, like a null entry,
        // gets s_unused: with 3 layers, slots 3 to 15 do. If LayerProperties is null, nothing is
        // written.
        for (int i = 0; LayerProperties is not null && i < Math.Max(MaxLayers, LayerProperties.Length); i++)
        {
            LayerRuntimeProperty? layer = i < LayerProperties.Length ? LayerProperties[i] : null;
            Material.Shared.SetVector($"_Terrain_LayerProperties[{i}]", layer is null ? s_unused : new Vector4(layer.Tiling.X * TilingScale, layer.Tiling.Y * TilingScale, layer.Softness, 0));
        }
    }
}
