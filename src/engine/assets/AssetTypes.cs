using Tovan.Engine.Content;

namespace Tovan.Engine;

/// <summary>How each type of asset is made from its file.</summary>
public static class AssetTypes
{
    private static readonly List<AssetType> s_types = [];

    static AssetTypes()
    {
        Register(static file => file.Make is null ? ContentReader.ReadTemplate(file.ReadText(), file.Location) : null, extensions: ".xml");
        Register(DataAsset.Read, extensions: ".json");
        Register(static file => new TextAsset(file.ReadBytes()));
        Behaviour.BehaviourTree.Register();
        GameAssemblies.InstallParts();
    }

    /// <summary>Makes a type known; a later call for the same type replaces the earlier one.</summary>
    /// <param name="load">Runs on the main thread; null or an exception means the file is no such asset.</param>
    /// <param name="placeholder">What stands in where a location has no file, such as a flat picture.</param>
    /// <param name="extensions">Decides between files that differ only in their extension, and which type a load by a base class gives.</param>
    public static void Register<T>(Func<AssetFile, T?> load, Func<string, T>? placeholder = null, params string[] extensions) where T : EngineObject
    {
        s_types.RemoveAll(static t => t.Type == typeof(T));
        s_types.Add(new AssetType(typeof(T), file => load(file), placeholder is null ? null : location => placeholder(location), extensions));
    }

    /// <summary>The type itself, the nearest class above it, or for a base class the one whose extension fits.</summary>
    internal static AssetType? Find(Type wanted, string extension)
    {
        for (Type? at = wanted; at is not null && at != typeof(EngineObject); at = at.BaseType)
        {
            if (s_types.Find(t => t.Type == at) is { } found)
            {
                return found;
            }
        }

        // What upper parts of the layer make of a file goes first: a picture is a sprite rather than a texture.
        return s_types.FindLast(t => wanted.IsAssignableFrom(t.Type) && t.Extensions.Contains(extension));
    }
}

/// <summary>One row of <see cref="AssetTypes"/>.</summary>
internal sealed record AssetType(Type Type, Func<AssetFile, EngineObject?> Load, Func<string, EngineObject>? Placeholder, string[] Extensions);
