using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Loads the libraries of an update in their order, and hands over from the update to the game's own code.</summary>
public sealed class LoadDll : Component
{
    private const string HotupdateDllBundlePath = SignedCode.Folder + "Assemblies";
    private const string DllLoadingSequencePath = SignedCode.Folder + "DllLoadingSequence/DllLoadingSequenceData.json";

    /// <summary>Holds the component with which the game starts.</summary>
    private const string EntryAssemblyName = "Tovan.Vantorra.Entry";

    /// <summary>The installed libraries that an update replaces, and for which of their builds it was made: a line for each.</summary>
    internal const string ManifestFile = HotupdateDllBundlePath + "/manifest.txt";

    /// <summary>Where the publisher puts what <see cref="LoadAssembly"/> reads.</summary>
    public static SortedDictionary<string, byte[]> Pack(IReadOnlyList<(string Name, byte[] Image, byte[]? Installed)> libraries)
    {
        SortedDictionary<string, byte[]> files = new(StringComparer.Ordinal)
        {
            [DllLoadingSequencePath] = Encoding.UTF8.GetBytes(Json.Write(new DllLoadingSequenceData([.. libraries.Select(static l => l.Name)]))),
            [ManifestFile] = Encoding.UTF8.GetBytes(string.Join('\n', libraries.Where(static l => l.Installed is not null).Select(static l => $"{l.Name},{CreateMD5Hash(l.Installed!)}"))),
        };
        foreach ((string name, byte[] image, _) in libraries)
        {
            files[ImageOf(name)] = image;
        }

        return files;
    }

    /// <summary>Null when a line is not exactly a name and a hash.</summary>
    public static Dictionary<string, Manifest>? LoadManifest(string manifestFile)
    {
        Dictionary<string, Manifest> manifests = [];
        foreach (string line in manifestFile.Split('\n'))
        {
            if (line.Split(',') is not [var name, var md5])
            {
                Log.Error("manifest file format error, line=" + line);
                return null;
            }

            manifests.Add(name, new Manifest(name, md5));
        }

        return manifests;
    }

    /// <summary>It names a build, and proves nothing.</summary>
    public static string CreateMD5Hash(byte[] bytes) => Convert.ToHexString(MD5.HashData(bytes));

    /// <summary>Whether an update with this manifest was made for the installed program. Only its signature tells whose it is.</summary>
    internal static bool IsMadeForThis(byte[] manifest) => LoadManifest(Encoding.UTF8.GetString(manifest)) is not { } libraries || libraries.Values.All(IsMadeFor);

    /// <exception cref="FormatException">The code was made for another program, or is incomplete.</exception>
    internal static void Check(Dictionary<string, Manifest> manifests, SignedCode code)
    {
        string[] names = SequenceOf(code);
        if (!names.Contains(EntryAssemblyName))
        {
            throw new FormatException($"{EntryAssemblyName} is missing");
        }

        foreach (string name in names)
        {
            _ = code[ImageOf(name)];
            if (manifests.TryGetValue(name, out Manifest? manifest) && !IsMadeFor(manifest))
            {
                Log.Error($"LoadDifferentialHybridAssembly {name} failed, err=OTHER_BASE");
                throw new FormatException($"it was made for another version of the program, with another {name}");
            }
        }
    }

    internal static Dictionary<string, Manifest> LoadManifest(SignedCode code) =>
        LoadManifest(Encoding.UTF8.GetString(code[ManifestFile])) ?? throw new FormatException("its manifest cannot be read");

    /// <exception cref="FormatException">See <see cref="Check"/>; nothing is loaded then.</exception>
    internal static Dictionary<string, Assembly> LoadAssembly(Dictionary<string, Manifest> manifests, SignedCode code, UpdatedProgram place)
    {
        Check(manifests, code);
        Dictionary<string, Assembly> loaded = [];
        foreach (string name in SequenceOf(code))
        {
            Assembly assembly = place.Load(code[ImageOf(name)]);
            loaded.Add(assembly.GetName().Name!, assembly);
            Log.Info(manifests.ContainsKey(name) ? $"LoadDifferentialHybridAssembly {name} OK" : "LoadAssembly preserveHotUpdateAssemblies " + name);
        }

        return loaded;
    }

    /// <summary>By now all code that runs is of one build, the installed one or that of an update.</summary>
    protected override void OnStarted() => SceneObject.AddComponent<Entry.Main>();

    private static string ImageOf(string name) => $"{HotupdateDllBundlePath}/{name}.dll.bytes";

    private static string[] SequenceOf(SignedCode code) =>
        Json.Read<DllLoadingSequenceData>(Encoding.UTF8.GetString(code[DllLoadingSequencePath]))?.AssemblyNames ?? throw new FormatException("its order is missing");

    private static bool IsMadeFor(Manifest manifest) =>
        Path.Combine(AppContext.BaseDirectory, manifest.AssemblyName + ".dll") is var installed && File.Exists(installed) && CreateMD5Hash(File.ReadAllBytes(installed)) == manifest.OriginalDllMd5;

    /// <param name="OriginalDllMd5">Of the installed library that an update was made for.</param>
    public sealed record Manifest(string AssemblyName, string OriginalDllMd5);
}
