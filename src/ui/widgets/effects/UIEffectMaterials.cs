using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>One material for all graphics with the same effect, as long as one of them shows it.</summary>
public static class UIEffectMaterials
{
    private static readonly Dictionary<UIEffectMaterialKey, MaterialRef> materials = [];
    private static readonly Dictionary<Material, UIEffectMaterialKey> lookup = [];

    /// <summary>Give it back with <see cref="Free"/>. Null when the effect needs no material.</summary>
    public static Material? Get(in UIEffectMaterialKey key)
    {
        if (materials.TryGetValue(key, out MaterialRef? shared))
        {
            shared.RefCount++;
            return shared.Material;
        }

        if (key.CreateMaterial() is not { } material)
        {
            return null;
        }

        materials[key] = new MaterialRef(material);
        lookup[material] = key;
        return material;
    }

    public static void Free(Material material)
    {
        if (!lookup.TryGetValue(material, out UIEffectMaterialKey key))
        {
            Log.Error("Can not find the material key.");
            return;
        }

        MaterialRef shared = materials[key];
        if (--shared.RefCount == 0)
        {
            materials.Remove(key);
            lookup.Remove(material);
            EngineObject.DestroyNow(material);
        }
    }

    private sealed class MaterialRef(Material material)
    {
        public Material Material { get; } = material;

        public int RefCount { get; set; } = 1;
    }
}
