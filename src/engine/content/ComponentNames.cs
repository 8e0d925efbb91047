using System.Reflection;
using System.Runtime.CompilerServices;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Tovan.Engine.Content;

/// <summary>Finds classes by the names that content files use: the bare name, or the full one where two classes share it.</summary>
internal static class ComponentNames
{
    private static readonly Dictionary<string, Type?> s_found = [];
    private static bool s_allLoaded;

    /// <summary>A class below <paramref name="root"/> by its name, or null.</summary>
    /// <exception cref="FormatException">Several classes have this name.</exception>
    public static Type? Find(string name, Type root)
    {
        string key = root.Name + ":" + name;
        if (s_found.TryGetValue(key, out Type? known) && known is not null)
        {
            return known;
        }

        LoadGame();
        string engine = typeof(Component).Assembly.GetName().Name!;
        Type[] found =
        [
            .. AppDomain.CurrentDomain.GetAssemblies()
                .Where(a => a == typeof(Component).Assembly || a.GetReferencedAssemblies().Any(r => r.Name == engine))
                .SelectMany(static a => a.GetTypes())
                .Where(t => !t.IsAbstract && (t.Name == name || t.FullName == name) && root.IsAssignableFrom(t)),
        ];
        if (found.Length > 1)
        {
            throw new FormatException($"'{name}' can be {string.Join(" or ", found.Select(static t => t.FullName))}: write the full name");
        }

        return s_found[key] = found.Length == 1 ? found[0] : null;
    }

    /// <summary>.NET loads an assembly when its first method runs; content may name a class before that, or use words that the assembly brings.</summary>
    public static void LoadGame()
    {
        if (s_allLoaded)
        {
            return;
        }

        s_allLoaded = true;
        string engine = typeof(Component).Assembly.GetName().Name!;
        foreach (string file in Directory.EnumerateFiles(AppContext.BaseDirectory, "*.dll"))
        {
            using FileStream stream = File.OpenRead(file);
            using PEReader reader = new(stream);
            if (!reader.HasMetadata)
            {
                continue;
            }

            MetadataReader metadata = reader.GetMetadataReader();
            if (metadata.AssemblyReferences.Any(r => metadata.GetString(metadata.GetAssemblyReference(r).Name) == engine))
            {
                Assembly loaded = Assembly.Load(metadata.GetString(metadata.GetAssemblyDefinition().Name));
                RuntimeHelpers.RunModuleConstructor(loaded.ManifestModule.ModuleHandle);
            }
        }
    }
}
