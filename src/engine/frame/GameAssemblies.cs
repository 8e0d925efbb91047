using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;

namespace Tovan.Engine;

/// <summary>The libraries of the program that build on this layer. .NET loads one when its first method runs; content may name a class before that.</summary>
public static class GameAssemblies
{
    private static readonly Lazy<Assembly[]> s_all = new(Find);
    private static bool s_isInstalled;

    /// <summary>Each after those it refers to, this one first.</summary>
    internal static IReadOnlyList<Assembly> All => s_all.Value;

    /// <summary>Lets the upper parts of the layer hook themselves in. Costs nothing after the first time.</summary>
    public static void InstallParts()
    {
        if (s_isInstalled)
        {
            return;
        }

        s_isInstalled = true;
        foreach (Assembly assembly in All)
        {
            assembly.GetCustomAttribute<EnginePartAttribute>()?.Install();
        }
    }

    /// <summary>Those of an update go before the installed ones of the same name, which only led to them.</summary>
    internal static IEnumerable<Assembly> Loaded() =>
        AssemblyLoadContext.GetLoadContext(typeof(Component).Assembly)!.Assemblies.Concat(AssemblyLoadContext.Default.Assemblies).DistinctBy(static a => a.GetName().Name);

    private static Assembly[] Find()
    {
        Assembly engine = typeof(Component).Assembly;
        string name = engine.GetName().Name!;
        foreach (string file in Directory.EnumerateFiles(AppContext.BaseDirectory, "*.dll"))
        {
            using FileStream stream = File.OpenRead(file);
            using PEReader reader = new(stream);
            if (!reader.HasMetadata)
            {
                continue;
            }

            MetadataReader metadata = reader.GetMetadataReader();
            if (metadata.AssemblyReferences.Any(r => metadata.GetString(metadata.GetAssemblyReference(r).Name) == name))
            {
                Assembly.Load(metadata.GetString(metadata.GetAssemblyDefinition().Name));
            }
        }

        Dictionary<string, Assembly> users = Loaded()
            .Where(a => a.GetReferencedAssemblies().Any(r => r.Name == name))
            .ToDictionary(static a => a.GetName().Name!);
        List<Assembly> ordered = [engine];
        foreach (Assembly user in users.Values.OrderBy(static a => a.GetName().Name, StringComparer.Ordinal))
        {
            Add(user);
        }

        return [.. ordered];

        void Add(Assembly assembly)
        {
            if (ordered.Contains(assembly))
            {
                return;
            }

            foreach (AssemblyName reference in assembly.GetReferencedAssemblies())
            {
                if (users.TryGetValue(reference.Name!, out Assembly? lower))
                {
                    Add(lower);
                }
            }

            ordered.Add(assembly);
        }
    }
}
