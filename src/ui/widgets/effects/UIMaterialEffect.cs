using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Blurs, covers, bevels or greys the picture or text of its element while it is enabled.</summary>
public sealed class UIMaterialEffect : Component
{
    private static readonly int s_shiftId = Material.PropertyId("_OverlayShift");

    private UIEffectMaterialKey materialKey;
    private Material? material;

    public UIEffectMaterialKey MaterialKey
    {
        get => materialKey;
        set
        {
            if (materialKey != value)
            {
                materialKey = value;
                Free();
                MarkDirty();
            }
        }
    }

    /// <summary>Shows the effect anew, for example after another picture component took the place of the old one.</summary>
    public void MarkDirty()
    {
        if (GetComponent<Graphic>() is { } graphic)
        {
            if (IsActiveAndEnabled)
            {
                material ??= UIEffectMaterials.Get(materialKey);
            }

            graphic.Effect = IsActiveAndEnabled ? material : null;
            graphic.GreyLevel = IsActiveAndEnabled ? materialKey.GrayScale : (byte)0;
        }
    }

    protected override void OnEnabled() => MarkDirty();

    protected override void OnDisabled() => MarkDirty();

    protected override void OnFrame()
    {
        if (materialKey.OverlaySpeed > 0 && material is not null)
        {
            material.SetFloat(s_shiftId, (float)(Clock.Time * materialKey.OverlaySpeed % 1));
        }
    }

    protected override void OnDestroyed() => Free();

    private void Free()
    {
        if (material is not null)
        {
            UIEffectMaterials.Free(material);
            material = null;
        }
    }
}
