/*
 * Lends out terrain patches and takes them back, switching their objects on and off instead of
 * building them anew. Instance is set on creation, so users must read it after that.
 */
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Patches that are not needed now wait here, inactive.</summary>
public sealed class PatchInstancePool : Component
{
    public static PatchInstancePool? Instance { get; private set; }

    public Spares<PatchInstance> Pool { get; } = new(
        Make, static patch => patch.SceneObject.SetActive(true), static patch => patch.SceneObject.SetActive(false), static patch => Destroy(patch.SceneObject));

    public PatchInstance Get() => Pool.Get();

    public void Release(PatchInstance instance) => Pool.Release(instance);

    protected override void OnCreated() => Instance = this;

    /// <summary>
    /// Clears the reference only if it is still this pool's, so a pool created later stays
    /// reachable.
    /// </summary>
    protected override void OnDestroyed() => Instance = Instance == this ? null : Instance;

    /// <summary>
    /// Runs when the pool needs a new patch; its renderer gets the patch's own material.
    /// </summary>
    private static PatchInstance Make()
    {
        SceneObject holder = new("Patch");
        PatchInstance patch = holder.AddComponent<PatchInstance>();
        MeshRenderer renderer = holder.AddComponent<MeshRenderer>();
        renderer.Material = patch.Material;
        renderer.CastsShadow = false;
        return patch;
    }
}
