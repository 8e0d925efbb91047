using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Tovan.UI.Tests;

public sealed class EffectMaterialTests : FreshWorld
{
    [Fact]
    public void EqualEffectsShareAMaterialUntilTheLastLetsGo()
    {
        UIEffectMaterialKey soft = new() { BlurDistance = 4 };
        UIMaterialEffect first = Show(soft);
        UIMaterialEffect second = Show(soft);
        Material shared = EffectOf(first)!;
        Assert.Same(shared, EffectOf(second));

        first.MaterialKey = new UIEffectMaterialKey { BlurDistance = 8 };
        Assert.NotSame(shared, EffectOf(first));
        Assert.False(shared.IsDestroyed);

        EngineObject.DestroyNow(second.SceneObject);
        Assert.True(shared.IsDestroyed);
        EngineObject.DestroyNow(first.SceneObject);
    }

    [Fact]
    public void GreyNeedsNoMaterial()
    {
        SceneObject item = new("Item");
        Image picture = item.AddComponent<Image>();
        UIGrayscale grey = item.AddComponent<UIGrayscale>();
        grey.GrayScale = 255;
        Assert.Equal(255, picture.GreyLevel);
        Assert.Null(picture.Effect);

        EngineObject.DestroyNow(grey);
        Assert.Equal(0, picture.GreyLevel);
        EngineObject.DestroyNow(item);
    }

    [Fact]
    public void ADisabledEffectIsNotSeen()
    {
        UIMaterialEffect effect = Show(new UIEffectMaterialKey { EnableInnerBevel = true, GrayScale = 100 });
        effect.Enabled = false;
        Assert.Null(EffectOf(effect));
        Assert.Equal(0, effect.GetComponent<Image>()!.GreyLevel);
        effect.Enabled = true;
        Assert.NotNull(EffectOf(effect));
        EngineObject.DestroyNow(effect.SceneObject);
    }

    private static UIMaterialEffect Show(UIEffectMaterialKey key)
    {
        SceneObject item = new("Item");
        item.AddComponent<Image>();
        UIMaterialEffect effect = item.AddComponent<UIMaterialEffect>();
        effect.MaterialKey = key;
        return effect;
    }

    private static Material? EffectOf(UIMaterialEffect effect) => effect.GetComponent<Image>()!.Effect;
}
