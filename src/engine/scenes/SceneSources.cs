using Tovan.Engine.Content;

namespace Tovan.Engine;

/// <summary>What can be loaded as a scene: content files below a folder "scenes", any template, and scenes made by code.</summary>
public static class SceneSources
{
    private static readonly Dictionary<string, Action<Scene>> s_made = [];

    /// <summary>A scene made by code: <paramref name="fill"/> creates its root objects each time it is loaded.</summary>
    public static void Register(string name, Action fill) => s_made[name] = _ => fill();

    /// <summary>All short names.</summary>
    public static IEnumerable<string> Names => s_made.Keys.Concat(Assets.DefaultPackage.Store.SceneNames).Distinct().Order(StringComparer.Ordinal);

    public static bool Exists(string nameOrLocation) =>
        s_made.ContainsKey(ShortName(nameOrLocation)) || Assets.DefaultPackage.Store.FindScene(nameOrLocation) is not null;

    /// <summary>Reads the scene's file; the action then takes its objects into the world.</summary>
    internal static Action<Scene>? Find(string nameOrLocation)
    {
        if (s_made.TryGetValue(ShortName(nameOrLocation), out Action<Scene>? fill))
        {
            return fill;
        }

        if (Assets.DefaultPackage.Store.FindScene(nameOrLocation) is not { } file
            || ContentReader.ReadScene(file.ReadText(), file.Location) is not { } roots)
        {
            return null;
        }

        return scene => SceneObject.EnterTogether(roots, scene);
    }

    private static string ShortName(string location) => Path.GetFileNameWithoutExtension(location);
}
