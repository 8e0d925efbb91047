namespace Tovan.Engine;

/// <summary>The content of the game by location. One location gives the same object each time; what is missing is none and one line in the log.</summary>
public static class Assets
{
    private static readonly Dictionary<string, AssetPackage> s_packages = [];
    private static AssetStore s_content = null!;
    private static AssetPackage s_default = null!;
    private static readonly string? s_installed = FindContentFolder();

    static Assets() => UseFolder(s_installed);

    /// <summary>The folder that locations start from; null when the program runs without content.</summary>
    public static string? ContentFolder { get; private set; }

    /// <summary>The files of the content with those of updates in their place. Another object after each update: whoever keeps what he has read from them looks whether it is still the same.</summary>
    public static ContentFiles Files => s_content.Files;

    /// <summary>The first installed file that could not be read, mostly with its line. None while all are well.</summary>
    public static string? DamagedFile { get; private set; }

    /// <summary>Where loads without a package go.</summary>
    public static AssetPackage DefaultPackage
    {
        get => s_default;
        set => s_default = value;
    }

    /// <summary>How long the loads of one frame may take together.</summary>
    public static int TimeSliceMs
    {
        get => AssetQueue.TimeSliceMs;
        set => AssetQueue.TimeSliceMs = value;
    }

    public static AssetPackage? TryGetPackage(string name) => s_packages.GetValueOrDefault(name);

    /// <summary>A package over the game's content; the same one for the same name.</summary>
    public static AssetPackage CreatePackage(string name)
    {
        if (!s_packages.TryGetValue(name, out AssetPackage? package))
        {
            s_packages[name] = package = new AssetPackage(name, s_content);
        }

        return package;
    }

    public static T? Load<T>(string? location) where T : EngineObject => (T?)s_default.Store.Load(typeof(T), location);

    public static EngineObject? Load(Type type, string? location) => s_default.Store.Load(type, location);

    /// <summary>Ends in a later frame, also when the asset is already there.</summary>
    public static async GameTask<T?> LoadAsync<T>(string location) where T : EngineObject => (T?)await LoadAsync(typeof(T), location);

    public static async GameTask<EngineObject?> LoadAsync(Type type, string location)
    {
        AssetHandle handle = s_default.LoadAssetAsync(location, type);
        await handle;
        return handle.AssetObject;
    }

    public static bool Exists(string location) => s_default.Store.Exists(location);

    public static byte[]? ReadBytes(string location) => s_default.LoadRawFileSync(location).GetRawFileData();

    public static string? ReadText(string location) => s_default.LoadRawFileSync(location).GetRawFileText();

    /// <summary>Lets code make the asset of a location, once, on the first load. It goes before a file.</summary>
    public static void Provide(string location, Func<EngineObject?> make, params ReadOnlySpan<string> tags) => s_default.Store.Add(location, make, tags);

    /// <summary>Lets code make all that lies below a folder and is no file: <paramref name="find"/> gets the rest of the location, and gives the maker or null.</summary>
    public static void ProvideFolder(string folder, Func<string, Func<EngineObject?>?> find) => s_default.Store.AddFolder(folder, find);

    /// <summary>Makes another folder the content, as tests do.</summary>
    public static void UseFolder(string? folder)
    {
        ContentFolder = folder;
        DamagedFile = null;
        s_packages.Clear();
        s_content = new AssetStore(folder);
        s_default = new AssetPackage("Content", s_content);
    }

    /// <summary>For the player, when the game cannot begin because of it.</summary>
    public static void NoteDamaged(string file) => DamagedFile ??= file;

    /// <summary>The path of a file that is part of the program, such as a shader or a font: neither updates nor tests put another in its place.</summary>
    public static string InstalledFile(params ReadOnlySpan<string> path) => Path.Combine([s_installed ?? "content", .. path]);

    /// <summary>Beside the program, or further up while it runs from its source tree.</summary>
    private static string? FindContentFolder()
    {
        for (DirectoryInfo? at = new(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            string folder = Path.Combine(at.FullName, "content");
            if (Directory.Exists(folder))
            {
                return folder;
            }
        }

        return null;
    }
}
