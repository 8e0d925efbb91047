using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Finds the full-screen features of the running renderer.</summary>
public static class RPMgr
{
    /// <summary>The first feature of that type with exactly that name. There is one renderer, number 0.</summary>
    public static T? Get<T>(int idx, string name) where T : ScreenFeature => idx == 0 ? ScreenFeatures.Find<T>(name) : null;

    /// <summary>The list that the renderer runs, not a copy.</summary>
    public static List<ScreenFeature> GetFeatureList(int idx = 0) => idx == 0 ? ScreenFeatures.All : throw new ArgumentOutOfRangeException(nameof(idx));
}
