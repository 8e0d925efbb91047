/*
 * Keeps spare patches for PatchInstancerNew, which reads Instance whenever it gets or releases
 * one. The pool must therefore exist before that component's first late frame with a visible leaf.
 */
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Patches that are not needed now wait here, inactive.</summary>
public sealed class PatchInstancePoolNew : Component
{
    public static PatchInstancePoolNew? Instance { get; private set; }

    public Spares<PatchInstanceNew> Pool { get; } = new(
        Make, static patch => patch.SceneObject.SetActive(true), static patch => patch.SceneObject.SetActive(false), static patch => Destroy(patch.SceneObject));

    public PatchInstanceNew Get() => Pool.Get();

    public void Release(PatchInstanceNew instance) => Pool.Release(instance);

    protected override void OnCreated() => Instance = this;

    /// <summary>
    /// A pool that has been replaced as Instance leaves its successor in place.
    /// </summary>
    protected override void OnDestroyed() => Instance = Instance == this ? null : Instance;

    private static PatchInstanceNew Make()
    {
        SceneObject holder = new("Patch");
        PatchInstanceNew patch = holder.AddComponent<PatchInstanceNew>();
        // The renderer must sit on the patch's own object, because UpdateHeightMap looks for it
        // there to set the mesh.
        MeshRenderer renderer = holder.AddComponent<MeshRenderer>();
        renderer.Material = patch.Material;
        renderer.CastsShadow = false;
        return patch;
    }
}
