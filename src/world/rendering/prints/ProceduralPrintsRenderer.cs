/*
 * Goes through the generators late in each frame and passes on those that have indices and a
 * material. The current quality decides the way: with ruts the mesh goes to PressedPrints,
 * otherwise to InstancedDraws.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

/// <summary>Draws the tracks of all its wheels: as ruts that the ground reads, or as ribbons on it.</summary>
[CallbackOrder(Late = 200)]
public sealed class ProceduralPrintsRenderer : Component
{
    public ProceduralPrintsMeshGenerator?[] printsMeshGenerators { get; set; } = [];

    protected override void OnLateFrame()
    {
        foreach (ProceduralPrintsMeshGenerator? generator in printsMeshGenerators)
        {
            if (generator && generator.Mesh is { IndexCount: > 0 } mesh && generator.Material is { } material)
            {
                if (Quality.Current.HasRuts)
                {
                    PressedPrints.Add(mesh, generator.Transform.LocalToWorld);
                    continue;
                }

                // The instanced call takes a span of matrices, so a single track is passed as a
                // span of one.
                ReadOnlySpan<Matrix4x4> here = [generator.Transform.LocalToWorld];
                InstancedDraws.Add(mesh, 0, material, here, layer: SceneObject.Layer, castsShadow: false);
            }
        }
    }
}
