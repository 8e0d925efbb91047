using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>One template to be drawn in this frame, at many places.</summary>
public sealed class Draw : IDisposable
{
    private const int Prepared = 2048;

    private static readonly List<DrawMesh> s_none = [];

    public static readonly ObjectPool<Draw> drawPool = new(Prepared);

    public SceneObject? template;
    public RenderParams? defaultParams;
    public List<DrawMesh> meshLOD0 = s_none;
    public List<Matrix4x4>? mtxs;
    public DrawOptions? drawOptions;
    public Matrix4 localToWorld;

    public static void AddToDrawList(
        SceneObject template, List<Draw> drawList, List<Matrix4x4> matrices, RenderParams renderParams, DrawOptions drawOptions, in Matrix4 localToWorld)
    {
        MeshCache meshes = MeshCache.Get(template);
        Draw draw = drawPool.GetObject();
        draw.defaultParams = renderParams;
        draw.template = template;
        draw.localToWorld = localToWorld;
        draw.drawOptions = drawOptions;
        draw.mtxs = matrices;
        ProcessLODs(draw, meshes, renderParams);
        drawList.Add(draw);
    }

    /// <summary>It waits for its next use, which may be in another match: plants that are gone must not wait with it.</summary>
    public void Dispose() => (template, defaultParams, meshLOD0, mtxs) = (null, null, s_none, null);

    private static void ProcessLODs(Draw draw, MeshCache cache, RenderParams renderParams) => draw.meshLOD0 = cache.Drawn(renderParams);
}
