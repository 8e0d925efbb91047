using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Tovan.Engine.Sound;

/// <summary>The sound events of the content folder <c>sounds</c> by their paths.</summary>
internal static class SoundCatalogue
{
    private static readonly Dictionary<string, SoundDescription> s_known = [];
    private static readonly List<SoundDescription> s_families = [];

    /// <summary>What is known was read from these; none before the first question.</summary>
    private static ContentFiles? s_files;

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
        s_files = null;
    }

    private static void Read()
    {
        if (s_files == Assets.Files)
        {
            return;
        }

        Reset();
        GameAssemblies.InstallParts();
        s_files = Assets.Files;
        foreach ((string path, string file) in s_files.In("sounds").Where(static f => f.Key.EndsWith(".xml", StringComparison.Ordinal)))
        {
            try
            {
                ReadFile(path, file);
            }
            catch (XmlException error)
            {
                Log.Error($"The sounds of '{path}' cannot be read: {error.Message}");
            }
        }
    }

    private static void ReadFile(string name, string file)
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
                Log.Error($"Sound '{path}' in {Path.GetFileName(name)}, line {line}: {error.Message}");
            }
        }
    }
}
