using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Tovan.Vantorra.Patch;

namespace Tovan.Publish;

/// <summary>A built program folder, with the game's own libraries and those of others.</summary>
internal sealed class Release
{
    private readonly string _folder;

    /// <summary>Each after those that it needs.</summary>
    private readonly List<string> _own = [];

    /// <summary>Packages with their versions.</summary>
    private readonly HashSet<string> _others = [];

    public Release(string folder)
    {
        _folder = folder;
        string list = Path.Combine(folder, "Vantorra.deps.json");
        using JsonDocument described = JsonDocument.Parse(File.Exists(list) ? File.ReadAllText(list) : throw new IOException($"{folder} is no program folder of the game: there is no Vantorra.deps.json in it."));

        // Named ".NETCoreApp,Version=v10.0/linux-x64" in a folder for players; an empty one without the system comes before it.
        JsonProperty target = described.RootElement.GetProperty("targets").EnumerateObject().Last();
        System = target.Name.Split('/') is [_, var system] ? system : throw new FormatException($"{folder} is not what players get. Make that with: dotnet publish src/app -r linux-x64 (or win-x64)");
        Dictionary<string, string[]> needs = [];
        foreach (JsonProperty library in target.Value.EnumerateObject())
        {
            string? kind = described.RootElement.GetProperty("libraries").GetProperty(library.Name).GetProperty("type").GetString();
            if (kind != "project")
            {
                // Of .NET itself any build of the same version will do.
                _ = kind == "runtimepack" || _others.Add(library.Name);
                continue;
            }

            // A project may give its library another name.
            string[] files = library.Value.TryGetProperty("runtime", out JsonElement runtime) ? [.. runtime.EnumerateObject().Select(static f => Path.GetFileNameWithoutExtension(f.Name))] : [];
            string[] projects = library.Value.TryGetProperty("dependencies", out JsonElement needed) ? [.. needed.EnumerateObject().Select(static d => d.Name)] : [];
            needs[library.Name.Split('/')[0]] = [.. projects, .. files.Select(static f => "/" + f)];
        }

        foreach (string project in needs.Keys.Order(StringComparer.Ordinal))
        {
            Add(project);
        }

        void Add(string name)
        {
            if (name.StartsWith('/') && !_own.Contains(name[1..]))
            {
                _own.Add(name[1..]);
            }
            else if (needs.Remove(name, out string[]? needed))
            {
                Array.ForEach(needed, Add);
            }
        }
    }

    /// <summary>For which it was made, such as "linux-x64".</summary>
    public string System { get; }

    /// <summary>The files of an update that makes this build of a released one.</summary>
    /// <exception cref="FormatException">Players need more than new libraries.</exception>
    public SortedDictionary<string, byte[]> PackAsUpdateOf(Release released, ECDsa key)
    {
        if (_others.FirstOrDefault(other => !released._others.Contains(other)) is { } fresh)
        {
            throw new FormatException($"This build needs {fresh}, which the released one does not bring. Release a new installation.");
        }

        if (!released.Knows(key) || !Knows(key))
        {
            throw new FormatException("Both builds, the released one and this, must name the public half of this key: players would not take the code, or none after it.");
        }

        return LoadDll.Pack([.. _own.Select(name => (name, File.ReadAllBytes(ImageOf(name)), released._own.Contains(name) ? File.ReadAllBytes(released.ImageOf(name)) : null))]);
    }

    /// <summary>The application properties are built into it.</summary>
    private bool Knows(ECDsa key) => File.ReadAllBytes(ImageOf("GameData")).AsSpan().IndexOf(Encoding.UTF8.GetBytes(PublisherKey.PublicHalfOf(key))) >= 0;

    private string ImageOf(string name) => Path.Combine(_folder, name + ".dll");
}
