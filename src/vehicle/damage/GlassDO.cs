using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A part that shatters: it is gone, or shows its broken self.</summary>
public class GlassDO : DamageableObject
{
    /// <summary>Takes the glass's place when it breaks; without one the glass is gone.</summary>
    public Material? BrokenGlassMaterial;

    public ParticleEmitter? ShardsParticles;
    public int GlassMaterialIndex;
    public VehicleSFX.GlassShardsType SoundShardsType;

    /// <summary>It broke and left nothing.</summary>
    internal bool IsGone => IsDead && !BrokenGlassMaterial;

    protected MeshRenderer? Renderer { get; private set; }

    protected Material? DefaultGlassMaterial { get; private set; }

    public override void InitDamageObject()
    {
        if (Initialized)
        {
            return;
        }

        base.InitDamageObject();
        ShardsParticles.OrNone()?.SceneObject.SetActive(false);
        Renderer = GetComponent<MeshRenderer>();
        if (Renderer && GlassMaterialIndex < Renderer.Materials.Length)
        {
            DefaultGlassMaterial = Renderer.Materials[GlassMaterialIndex];
        }
    }

    public override void DoDeath()
    {
        base.DoDeath();
        ShowBroken(true);
        if (ShardsParticles)
        {
            ShardsParticles.Transform.Position = Transform.TransformPoint(LocalCenterPoint);
            ShardsParticles.SceneObject.SetActive(true);
            ShardsParticles.Play();
        }

        // The view that the glass belongs to knows which car wears it.
        if (SceneObject.GetComponentInParent<CarView>(includeInactive: true)?.Car is { } car && car.IsAlive())
        {
            car.VehicleSFX?.PlayGlassShards(SoundShardsType, Transform.TransformPoint(LocalCenterPoint));
        }
    }

    public override void RestoreObject()
    {
        base.RestoreObject();
        ShowBroken(false);
        ShardsParticles.OrNone()?.SceneObject.SetActive(false);
    }

    protected void SetGlassMaterial(Material? material)
    {
        if (Renderer && GlassMaterialIndex < Renderer.Materials.Length)
        {
            // An array of its own: others of the same model keep theirs.
            Material?[] materials = [.. Renderer.Materials];
            materials[GlassMaterialIndex] = material;
            Renderer.Materials = materials;
        }
    }

    private void ShowBroken(bool isBroken)
    {
        if (!Renderer)
        {
            return;
        }

        if (BrokenGlassMaterial)
        {
            SetGlassMaterial(isBroken ? BrokenGlassMaterial : DefaultGlassMaterial);
        }
        else
        {
            Renderer.Enabled = !isBroken;
        }
    }
}
