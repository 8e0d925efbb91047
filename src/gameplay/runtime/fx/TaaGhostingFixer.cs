using SceneToolkit;
using SceneToolkit.Vantorra;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Keeps moving things from leaving ghosts where the picture is smoothed over several frames.</summary>
public static class TaaGhostingFixer
{
    private const string Name = "StencilBufferRenderFeature";

    public static void Setup()
    {
        Disable();
        StencilBufferRenderFeature feature = new() { Name = Name };
        RPMgr.GetFeatureList().AddFeature(feature);
        Global.AddSystem<TaaGhosting>();
        Global.GetSystem<TaaGhosting>()?.SetupFeature(feature, () => RPMgr.GetFeatureList().RemoveFeature(feature));
    }

    public static void Disable()
    {
        if (Global.SingletonNullable)
        {
            Global.RemoveSystem<TaaGhosting>();
        }
    }
}
