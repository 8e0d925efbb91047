using System.Text.RegularExpressions;
using System.Xml.Linq;
using Tovan.Engine;
using Tovan.Engine.Content;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The templates of all marks, from one table in which the two maps share an entry.</summary>
internal static partial class MapIcons
{
    private const string Folder = "Assets/Vantorra/BundleResources/MinimapItem/";
    private const string Table = "minimap/Icons";
    private const string AnyMap = "MAP";

    private static Dictionary<string, string>? s_templates;

    public static void Offer() => Assets.ProvideFolder(Folder, Find);

    private static Func<EngineObject?>? Find(string file)
    {
        string name = Path.GetFileNameWithoutExtension(file);
        s_templates ??= Read();
        return s_templates.TryGetValue(name, out string? xml) ? () => ContentReader.ReadTemplate(xml, name) : null;
    }

    private static Dictionary<string, string> Read()
    {
        Dictionary<string, string> all = [];
        foreach (XElement entry in XElement.Parse(Assets.ReadText(Table) ?? "<icons />").Elements())
        {
            string xml = entry.ToString(SaveOptions.DisableFormatting);
            string name = entry.Attribute("name")!.Value;
            if (!name.Contains(AnyMap))
            {
                all[name] = xml;
                continue;
            }

            // "70|300" is 70 on the small map and 300 on the big one.
            all[name.Replace(AnyMap, "Minimap")] = TwoValues().Replace(xml, "\"$1\"").Replace(AnyMap, "Minimap");
            all[name.Replace(AnyMap, "Bigmap")] = TwoValues().Replace(xml, "\"$2\"").Replace(AnyMap, "Bigmap");
        }

        return all;
    }

    [GeneratedRegex("\"([^\"|]*)\\|([^\"|]*)\"")]
    private static partial Regex TwoValues();
}
