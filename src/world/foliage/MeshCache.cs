/*
 * Collects the mesh renderers of a template on first use and turns them into the list that is
 * drawn. Draw.AddToDrawList calls Get and then Drawn for each registration, so both normally
 * return what they already hold. InstancedRenderer clears the cache whenever it is enabled.
 */
using System.Runtime.CompilerServices;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>The meshes of a template, looked for once.</summary>
internal sealed class MeshCache
{
    /// <summary>Holds no template back: each match brings its own.</summary>
    private static readonly ConditionalWeakTable<SceneObject, MeshCache> cache = [];

    public readonly List<RenderData> lod0 = [];

    /// <summary>What the renderer draws each frame; the same objects serve as long as the parameters stay.</summary>
    private readonly List<DrawMesh> _drawn = [];
    private RenderParams? _drawnWith;

    public static MeshCache Get(SceneObject template)
    {
        if (cache.TryGetValue(template, out MeshCache? known))
        {
            return known;
        }

        MeshCache made = new();
        cache.Add(template, made);
        if (template.GetComponentInChildren<LevelOfDetail>(includeInactive: true))
        {
            throw new NotSupportedException(template + " not support LOD now!");
        }

        // Inactive objects must be included, since the provider's template is switched off.
        ExtractRenderData(template.GetComponentsInChildren<MeshRenderer>(includeInactive: true), made.lod0);
        return made;
    }

    public static void ClearCache() => cache.Clear();

    public static void ExtractRenderData(MeshRenderer?[] renderers, List<RenderData> into)
    {
        foreach (MeshRenderer? renderer in renderers)
        {
            if (renderer && renderer.Mesh)
            {
                into.Add(new RenderData(renderer, renderer.Materials));
            }
        }
    }

    public List<DrawMesh> Drawn(RenderParams renderParams)
    {
        // Only another object causes a rebuild. DrawMesh copies the material, so changing it
        // inside the same parameters has no effect here.
        if (!ReferenceEquals(_drawnWith, renderParams))
        {
            _drawnWith = renderParams;
            _drawn.Clear();
            foreach (RenderData data in lod0)
            {
                _drawn.Add(new DrawMesh(data.renderer, data.materials, renderParams));
            }
        }

        // This is the cache's own list, which the next rebuild clears; whoever keeps the meshes
        // must copy them, as Register does.
        return _drawn;
    }
}
