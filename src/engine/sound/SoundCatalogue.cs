using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Tovan.Engine.Sound;

/// <summary>The sound events of the content folder <c>sounds</c> by their paths.</summary>
internal static class SoundCatalogue
{
    private static readonly Dictionary<string, SoundDescription> s_known = [];
    private static readonly List<SoundDescription> s_families = [];
    private static string? s_folder;
    private static bool s_isRead;

    public static SoundDescription Find(string path)
    {
        Read();
        if (s_known.TryGetValue(path, out SoundDescription? known))
        {
            return known;
        }

        // "event:/Vocals/*" stands for every path below it that has no entry of its own; the nearest such entry counts.
        SoundDescription? family = s_families.Where(f => path.StartsWith(f.Path, StringComparison.Ordinal)).MaxBy(static f => f.Path.Length);
        if (family is not null)
        {
            // Not kept: its length follows the language.
            return family.For(path);
        }

        Log.Warning($"There is no sound '{path}'.");
        return s_known[path] = new SoundDescription(path);
    }

    /// <summary>Makes all but the music in the background, so that the first click is not late.</summary>
    public static void MakeWavesAhead()
    {
        Read();
        SoundDescription[] all = [.. s_known.Values];
        Task.Run(() =>
        {
            try
            {
                foreach (SoundDescription sound in all)
                {
                    sound.MakeWaves();
                }
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        });
    }

    public static void Reset()
    {
        s_known.Clear();
        s_families.Clear();
        s_isRead = false;
    }

    private static void Read()
    {
        if (s_isRead && s_folder == Assets.ContentFolder)
        {
            return;
        }

        Reset();
        GameAssemblies.InstallParts();
        s_isRead = true;
        s_folder = Assets.ContentFolder;
        string folder = Path.Combine(s_folder ?? "", "sounds");
        if (s_folder is null || !Directory.Exists(folder))
        {
            return;
        }

        foreach (string file in Directory.EnumerateFiles(folder, "*.xml").Order(StringComparer.Ordinal))
        {
            try
            {
                ReadFile(file);
            }
            catch (XmlException error)
            {
                Log.Error($"The sounds of '{file}' cannot be read: {error.Message}");
            }
        }
    }

    private static void ReadFile(string file)
    {
        XElement root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        foreach (XElement element in root.Elements("sound"))
        {
            string path = (string?)element.Attribute("event") ?? "";
            try
            {
                if ((string?)element.Attribute("like") is { } like)
                {
                    // All that it does not say itself.
                    XElement other = root.Elements("sound").FirstOrDefault(e => (string?)e.Attribute("event") == like) ?? throw new FormatException($"there is no '{like}' in this file.");
                    element.Add(other.Elements(), other.Attributes().Where(a => element.Attribute(a.Name) is null));
                }

                if (path.EndsWith('*'))
                {
                    s_families.Add(new SoundReader(root, element).Read(path[..^1]));
                }
                else if (!s_known.TryAdd(path, new SoundReader(root, element).Read(path)))
                {
                    throw new FormatException("it is there twice.");
                }
            }
            catch (FormatException error)
            {
                string line = ((IXmlLineInfo)element).LineNumber.ToString(CultureInfo.InvariantCulture);
                Log.Error($"Sound '{path}' in {Path.GetFileName(file)}, line {line}: {error.Message}");
            }
        }
    }
}
