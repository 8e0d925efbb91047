/*
 * Issues the instanced draws of one batch: for each mesh, each part with a material and each run
 * of places that fits into one draw. InstancedRenderer fills it on registration and calls Draw
 * when it renders.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>One fineness of a template with its places.</summary>
public sealed class DrawMeshInstancedLOD : IDisposable
{
    public readonly List<DrawMesh> drawMesh = [];
    public List<Matrix4x4>? instances;

    public void Draw()
    {
        ReadOnlySpan<Matrix4x4> places = CollectionsMarshal.AsSpan(instances);
        foreach (DrawMesh drawn in drawMesh)
        {
            for (int part = 0; drawn.mesh && part < drawn.mesh.SubMeshCount && part < drawn.materials.Length; part++)
            {
                if (drawn.materials[part] is not { } material)
                {
                    continue;
                }

                // 2500 places go out as runs of 1023, 1023 and 454; an empty list gives no draw.
                for (int start = 0; start < places.Length; start += FoliageRenderConst.MaxInstancesPerBatch)
                {
                    int count = Math.Min(FoliageRenderConst.MaxInstancesPerBatch, places.Length - start);
                    InstancedDraws.Add(drawn.mesh, part, material, places.Slice(start, count), layer: drawn.renderParams.Layer, castsShadow: drawn.renderParams.CastsShadow);
                    InstancedRenderer.drawCalls++;
                }
            }
        }
    }

    public void Dispose()
    {
        // Clearing is harmless to MeshCache, since Register copied the meshes out of its list.
        drawMesh.Clear();
        instances = null;
    }
}
