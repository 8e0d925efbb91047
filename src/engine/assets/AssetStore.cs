/*
 * Maps locations to files or makers, loads them on request and counts who uses the result. A
 * request goes from Load through Find, which picks candidate files, to LoadFile, which takes the
 * first one that fits the type and loads. Results are remembered by request, by file and by
 * object; the last of these serves the use counts and unloading. Use swaps the set of files for an
 * update while keeping what was loaded from files that stay. ReadFolder must run before files on
 * disk can be found, and does so in the constructor and in Use.
 */
using System.Text.Json;

namespace Tovan.Engine;

/// <summary>The content of one folder: which locations there are, and what is loaded of them.</summary>
internal sealed class AssetStore
{
    private const string TableFile = "locations.json";

    /// <summary>
    /// One location may lead to several files, as names are also entered without extension; their
    /// order decides which is tried first.
    /// </summary>
    private readonly Dictionary<string, List<AssetFile>> _files = [];
    /// <summary>
    /// Lets Find look up a name without its extension and without building a new string.
    /// </summary>
    private readonly Dictionary<string, List<AssetFile>>.AlternateLookup<ReadOnlySpan<char>> _filesBySpan;
    private readonly List<(string Start, string End, string Target)> _patterns = [];
    private readonly Dictionary<string, AssetFile> _scenes = [];
    /// <summary>
    /// Files on disk only, so each has a path; what code makes is kept in _made.
    /// </summary>
    private readonly List<AssetFile> _all = [];

    /// <summary>What code makes, by its location: many are offered anew in each match.</summary>
    private readonly Dictionary<string, AssetFile> _made = [];
    private readonly Dictionary<(string Location, Type Type), LoadedAsset> _byRequest = [];
    /// <summary>
    /// Keyed by the file, so all locations of a file share one asset, and it outlives an update
    /// that keeps the file.
    /// </summary>
    private readonly Dictionary<(AssetFile File, Type Type), LoadedAsset> _byFile = [];
    /// <summary>
    /// What the store holds at present. Use counts reach an asset only while it is listed here.
    /// </summary>
    private readonly Dictionary<EngineObject, LoadedAsset> _byObject = [];
    /// <summary>
    /// Locations already reported, so each gives one warning until the content changes.
    /// </summary>
    private readonly HashSet<string> _missing = [];
    /// <summary>
    /// Loads now under way, to notice an asset that asks for itself.
    /// </summary>
    private readonly HashSet<(AssetFile File, Type Type)> _loading = [];
    private readonly Dictionary<string, Func<string, Func<EngineObject?>?>> _makers = [];
    private readonly string? _folder;

    public AssetStore(string? folder)
    {
        _filesBySpan = _files.GetAlternateLookup<ReadOnlySpan<char>>();
        // A folder that does not exist leaves an empty store, which can still serve what code
        // makes.
        _folder = Directory.Exists(folder) ? folder : null;
        Files = new ContentFiles(_folder);
        if (_folder is not null)
        {
            ReadFolder(_folder, []);
        }
    }

    /// <summary>Another object after each update.</summary>
    public ContentFiles Files { get; private set; }

    public string Version { get; private set; } = "1.0.0";

    /// <summary>Of the folder itself, whatever updates stand for its files.</summary>
    public string InstalledVersion { get; private set; } = "1.0.0";

    /// <summary>Lets other files stand for those of the folder, or beside them. What is loaded already stays as it is with whoever holds it.</summary>
    /// <param name="updates">Path below the content folder → the file on disk.</param>
    public void Use(string version, IReadOnlyDictionary<string, string> updates)
    {
        // With the same files only the version changes, and every look-up table stays valid.
        if (Files.HasSame(updates))
        {
            Version = version;
            return;
        }

        Files = new ContentFiles(_folder, updates);
        // Taken before the lists are cleared: ReadFolder reuses these objects, and _byFile finds
        // their loaded assets by them.
        Dictionary<string, AssetFile> known = _all.ToDictionary(static f => f.Path!);
        _all.Clear();
        _files.Clear();
        _scenes.Clear();
        _missing.Clear();
        // A location may now lead to another file, so remembered requests must go; _byFile stays.
        _byRequest.Clear();
        if (_folder is not null)
        {
            ReadFolder(_folder, known);
        }

        // Comes after the folder is read and replaces the whole entry, so a made asset wins over a
        // file of the same location.
        foreach (AssetFile made in _made.Values)
        {
            _files[made.Location] = [made];
        }

        // Has to be last, since ReadFolder sets Version to that of the folder.
        Version = version;
    }

    public void Add(string location, Func<EngineObject?> make, ReadOnlySpan<string> tags)
    {
        AssetFile file = new(location, null, make);
        file.Tags.AddRange(tags);
        // Made assets are stored under EngineObject, as LoadFile does it; the former maker's entry
        // would otherwise stay behind.
        if (_made.TryGetValue(location, out AssetFile? former))
        {
            _byFile.Remove((former, typeof(EngineObject)));
        }

        _made[location] = file;
        _files[location] = [file];
        _missing.Remove(location);
        // Requests of every type for this location are forgotten, so the next load calls the new
        // maker and does not return the former object.
        foreach ((string Location, Type Type) key in _byRequest.Keys.Where(k => k.Location == location).ToArray())
        {
            _byRequest.Remove(key);
        }
    }

    /// <summary>Asks <paramref name="find"/> for whatever lies below a folder and is no file. It answers with the maker of that asset, or with null.</summary>
    public void AddFolder(string folder, Func<string, Func<EngineObject?>?> find)
    {
        _makers[folder] = find;
        _missing.Clear();
    }

    /// <summary>SPEED: a hash look-up; a match asks some 16,000 times while its world is laid out.</summary>
    public bool Exists(string location) => Find(location) is not null;

    /// <summary>
    /// Scene names come first; otherwise the first .xml file behind the location is taken.
    /// </summary>
    public AssetFile? FindScene(string nameOrLocation) =>
        _scenes.TryGetValue(nameOrLocation, out AssetFile? scene) ? scene
        : Find(nameOrLocation)?.Find(static f => f.Extension == ".xml");

    public IEnumerable<string> SceneNames => _scenes.Keys;

    public AssetInfo[] InfosByTag(string tag) =>
        [.. _all.Concat(_made.Values).Where(f => f.Tags.Contains(tag)).Select(static f => new AssetInfo(f.Location, f.Location, TypeOf(f)))];

    public byte[]? ReadBytes(string location)
    {
        if (Find(location) is { } files)
        {
            try
            {
                // Only the first file counts here. A made asset has no bytes on disk, so it is
                // loaded as text and gives null if it is something else.
                return files[0].Make is null ? files[0].ReadBytes() : ((TextAsset?)Load(typeof(TextAsset), location))?.Bytes;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"'{location}' cannot be read: {error.Message}");
                return null;
            }
        }

        ReportMissing(location);
        return null;
    }

    /// <summary>Never throws: what is missing or broken is none and one line in the log.</summary>
    public EngineObject? Load(Type type, string? location)
    {
        location ??= "";
        // A remembered asset whose object is gone counts as not loaded and is fetched again.
        if (!_byRequest.TryGetValue((location, type), out LoadedAsset? loaded) || loaded.Living is null)
        {
            // A placeholder is only for unknown locations; a file that exists but cannot be loaded
            // gives null.
            loaded = Find(location) is { } files ? LoadFile(type, files) : MakePlaceholder(type, location);
            // A maker may return any kind of object, so the type is checked here. A mismatch is
            // reported and not remembered.
            if (loaded is null || !type.IsInstanceOfType(loaded.Living))
            {
                ReportMissing(location);
                return null;
            }

            _byRequest[(location, type)] = loaded;
        }

        EngineObject asset = loaded.Living!;
        // An asset that Unload let go of but that still lives is taken back and listed again, or
        // AddUse would not find it.
        if (loaded.IsLoose)
        {
            loaded.Hold(asset);
            _byObject[asset] = loaded;
        }

        return asset;
    }

    public void AddUse(EngineObject? asset)
    {
        if (asset is not null && _byObject.TryGetValue(asset, out LoadedAsset? loaded))
        {
            loaded.Uses++;
        }
    }

    public void DropUse(EngineObject? asset)
    {
        // Stops at zero: after UnloadAll has cleared the counts, handles may still be released.
        if (asset is not null && _byObject.TryGetValue(asset, out LoadedAsset? loaded) && loaded.Uses > 0)
        {
            loaded.Uses--;
        }
    }

    /// <summary>Lets go of what no handle holds. Whoever still has the object keeps it, and a later load gives that very object again.</summary>
    public void Unload(AssetInfo? only)
    {
        // Works on a copy, because entries are removed on the way.
        foreach (LoadedAsset loaded in _byObject.Values.ToArray())
        {
            // A single asset is found by the very path and type it was requested with; if that
            // request is not remembered, nothing is unloaded.
            if (loaded.Uses == 0 && (only is null || (_byRequest.TryGetValue((only.AssetPath, only.AssetType), out LoadedAsset? wanted) && wanted == loaded)))
            {
                _byObject.Remove(loaded.Living!);
                loaded.Loosen();
            }
        }
    }

    /// <summary>Also what handles still hold: their holders are gone.</summary>
    public void UnloadAll()
    {
        foreach (LoadedAsset loaded in _byObject.Values)
        {
            loaded.Uses = 0;
        }

        Unload(null);
    }

    private LoadedAsset? LoadFile(Type type, List<AssetFile> files)
    {
        // Scene objects are stored as templates; Fit turns the result into the root.
        Type wanted = type == typeof(SceneObject) ? typeof(Template) : type;
        foreach (AssetFile file in files)
        {
            AssetType? kind = AssetTypes.Find(wanted, file.Extension);
            // Made assets skip this test. A file needs a kind that lists its extension, or one
            // with an empty list, which takes any.
            if (file.Make is null && (kind is null || (kind.Extensions.Length > 0 && !kind.Extensions.Contains(file.Extension))))
            {
                continue;
            }

            (AssetFile, Type) key = (file, file.Make is null ? kind!.Type : typeof(EngineObject));
            // The key holds the type of the kind found, not the one asked for, so different
            // requests served by one kind share the asset.
            if (_byFile.TryGetValue(key, out LoadedAsset? loaded) && loaded.Living is not null)
            {
                return Fit(loaded, type);
            }

            // The same file is already being loaded further up the call stack, as when A loads B
            // and B asks for A. The inner request gets null, which ends the recursion.
            if (!_loading.Add(key))
            {
                Log.Error($"'{file.Location}' needs itself.");
                return null;
            }

            try
            {
                if ((file.Make is null ? kind!.Load(file) : file.Make()) is { } made)
                {
                    if (made.Name.Length == 0)
                    {
                        made.Name = System.IO.Path.GetFileNameWithoutExtension(file.Location);
                    }

                    return Fit(_byFile[key] = Keep(made), type);
                }
            }
            catch (Exception error)
            {
                // A file that fails does not end the search: the next one of the same location is
                // tried.
                Log.Error($"'{file.Location}' cannot be loaded: {error.Message}");
            }
            finally
            {
                // Also after a failure, or the next attempt would be taken for a file that needs
                // itself.
                _loading.Remove(key);
            }
        }

        return null;
    }

    /// <summary>Unless it is asked for by name, a template is known by its root, as a scene object.</summary>
    private LoadedAsset Fit(LoadedAsset loaded, Type type) =>
        type != typeof(Template) && loaded.Living is Template template
            ? _byObject.TryGetValue(template.Root, out LoadedAsset? root) ? root : Keep(template.Root)
            : loaded;

    private LoadedAsset? MakePlaceholder(Type type, string location)
    {
        if (location.Length == 0 || AssetTypes.Find(type, "")?.Placeholder is not { } make)
        {
            return null;
        }

        // Reported here because the caller gets an object and cannot tell that the asset is
        // missing.
        ReportMissing(location);
        return Keep(make(location));
    }

    private LoadedAsset Keep(EngineObject made) => _byObject[made] = new LoadedAsset(made);

    private void ReportMissing(string location)
    {
        if (_missing.Add(location))
        {
            Log.Warning($"There is no asset '{location}'.");
        }
    }

    /// <summary>
    /// Tries the exact location, then the one without extension, then the makers, then the
    /// patterns. Null means that none of them knows it.
    /// </summary>
    private List<AssetFile>? Find(string location)
    {
        if (_files.TryGetValue(location, out List<AssetFile>? exact))
        {
            return exact;
        }

        // The dot must lie behind the last slash: "ui/icon.png" is also tried as "ui/icon", but
        // "a.b/c" has no extension to drop.
        int dot = location.LastIndexOf('.');
        return dot > location.LastIndexOf('/') && _filesBySpan.TryGetValue(location.AsSpan(0, dot), out List<AssetFile>? bare) ? bare : FindMade(location) ?? FindByPattern(location);
    }

    /// <summary>"Screens/*/Layouts/" stands for any one folder in the middle.</summary>
    private List<AssetFile>? FindByPattern(string location)
    {
        foreach ((string start, string end, string target) in _patterns)
        {
            // For "Screens/Shop/Layouts/Main" the start "Screens/" has 8 characters and the next
            // slash is at 12, where "/Layouts/" matches; "Main" from 21 on is put behind the
            // target. A slash right at 8 would mean an empty folder and is refused.
            int at = location.StartsWith(start, StringComparison.Ordinal) ? location.IndexOf('/', start.Length) : -1;
            if (at > start.Length && string.CompareOrdinal(location, at, end, 0, end.Length) == 0 && Find(target + location[(at + end.Length)..]) is { } found)
            {
                // Stored under the full location, so the next look-up is a direct hit.
                return _files[location] = found;
            }
        }

        return null;
    }

    private List<AssetFile>? FindMade(string location)
    {
        foreach ((string folder, Func<string, Func<EngineObject?>?> find) in _makers)
        {
            if (location.StartsWith(folder, StringComparison.Ordinal) && find(location[folder.Length..]) is { } make)
            {
                // Registers the maker as an asset of its own, so the folder is not asked again for
                // this location.
                Add(location, make, []);
                return _files[location];
            }
        }

        return null;
    }

    /// <param name="known">By path: a file that stays keeps what was loaded from it.</param>
    private void ReadFolder(string folder, Dictionary<string, AssetFile> known)
    {
        LocationTable table = new();
        string tableFile = Path.Combine(folder, TableFile);
        if (File.Exists(tableFile))
        {
            table = JsonSerializer.Deserialize<LocationTable>(File.ReadAllText(tableFile), LocationTable.Form) ?? table;
        }

        Version = InstalledVersion = table.Version;
        _patterns.Clear();
        // Each pattern is cut at its star into what stands before and after; these rows are left
        // out when Add forms locations.
        _patterns.AddRange(table.Locations.Where(static l => l.Key.Contains('*')).Select(static l => (l.Key.Split('*')[0], l.Key.Split('*')[1], l.Value)));
        foreach ((string inside, string path) in Files.In())
        {
            if (inside != TableFile)
            {
                Add(path, inside, table, known);
            }
        }
    }

    private void Add(string path, string inside, LocationTable table, Dictionary<string, AssetFile> known)
    {
        // The path inside the folder is always a location and stays last. With "UI/" leading to
        // "art/ui/", the file "art/ui/icon.png" gets "UI/icon.png" in front, and the first entry
        // becomes its Location.
        List<string> locations = [inside];
        foreach ((string location, string target) in table.Locations)
        {
            if (inside.StartsWith(target, StringComparison.Ordinal) && !location.Contains('*'))
            {
                locations.Insert(0, location + inside[target.Length..]);
            }
        }

        if (!known.TryGetValue(path, out AssetFile? file))
        {
            file = new AssetFile(locations[0], path);
        }

        // A file kept from before an update still has its tags, which may have changed in the
        // table.
        file.Tags.Clear();
        _all.Add(file);
        foreach (string location in locations)
        {
            AddName(location, file);
            int dot = location.LastIndexOf('.');
            if (dot > location.LastIndexOf('/'))
            {
                // So "icon.png" and "icon.txt" share the name "icon", and LoadFile chooses between
                // them by type.
                AddName(location[..dot], file);
            }

            file.Tags.AddRange(table.Tags.Where(t => t.Value.Any(start => location.StartsWith(start, StringComparison.Ordinal))).Select(static t => t.Key));
        }

        if (file.Extension == ".xml" && Path.GetDirectoryName(inside) is { } folder && folder.Split('/', '\\').Contains("scenes"))
        {
            // A scene of the folder "scenes" itself keeps its name, whatever lies deeper: an update must not take over the scene that updates.
            string name = Path.GetFileNameWithoutExtension(inside);
            // Among deeper scenes of one name, the first one read keeps it.
            if (folder == "scenes" || !_scenes.ContainsKey(name))
            {
                _scenes[name] = file;
            }
        }
    }

    private void AddName(string location, AssetFile file)
    {
        if (_files.TryGetValue(location, out List<AssetFile>? same))
        {
            same.Add(file);
        }
        else
        {
            _files[location] = [file];
        }
    }

    private static Type TypeOf(AssetFile file)
    {
        Type type = AssetTypes.Find(typeof(EngineObject), file.Extension)?.Type ?? typeof(EngineObject);
        // Callers get the root of a template, so that is the type told to them.
        return type == typeof(Template) ? typeof(SceneObject) : type;
    }
}
