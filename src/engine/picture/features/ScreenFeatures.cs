namespace Tovan.Engine.Picture;

/// <summary>The full-screen features, in the order in which they run. The list may be changed at any time.</summary>
public static class ScreenFeatures
{
    public static List<ScreenFeature> All { get; } = [];

    /// <summary>The first of that type with exactly that name.</summary>
    public static T? Find<T>(string name) where T : ScreenFeature
    {
        foreach (ScreenFeature feature in All)
        {
            if (feature is T found && found && found.Name == name)
            {
                return found;
            }
        }

        return null;
    }
}
