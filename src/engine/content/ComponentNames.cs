namespace Tovan.Engine.Content;

/// <summary>Finds classes by the names that content files use: the bare name, or the full one where two classes share it.</summary>
internal static class ComponentNames
{
    private static readonly Dictionary<string, Type?> s_found = [];

    /// <summary>A class below <paramref name="root"/> by its name, or null.</summary>
    /// <exception cref="FormatException">Several classes have this name.</exception>
    public static Type? Find(string name, Type root)
    {
        string key = root.Name + ":" + name;
        if (s_found.TryGetValue(key, out Type? known) && known is not null)
        {
            return known;
        }

        Type[] found =
        [
            .. GameAssemblies.All
                .SelectMany(static a => a.GetTypes())
                .Where(t => !t.IsAbstract && (t.Name == name || t.FullName == name) && root.IsAssignableFrom(t)),
        ];
        if (found.Length > 1)
        {
            throw new FormatException($"'{name}' can be {string.Join(" or ", found.Select(static t => t.FullName))}: write the full name");
        }

        return s_found[key] = found.Length == 1 ? found[0] : null;
    }
}
