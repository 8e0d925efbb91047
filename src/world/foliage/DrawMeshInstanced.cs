/*
 * Ties a provider's list of places to the pooled meshes that draw them.
 */
using System.Numerics;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>What a provider has registered of one template.</summary>
public sealed class DrawMeshInstanced : IDisposable
{
    public DrawMeshInstancedLOD? lod0;
    public List<Matrix4x4>? allInstances;
    public DrawOptions? options;

    public void Dispose()
    {
        if (lod0 is not null)
        {
            InstancedRenderer.PoolDrawMeshInstancedLOD.ReturnObject(lod0);
        }

        lod0 = null;
        // The list is the provider's own, so it is let go and not cleared.
        allInstances = null;
    }
}
