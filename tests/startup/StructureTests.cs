using System.Text.RegularExpressions;
using System.Xml.Linq;
using Tovan.Engine;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>The map in the documents is the one that the projects follow.</summary>
public sealed partial class StructureTests
{
    [Fact]
    public void Every_project_stands_on_the_map_and_refers_only_to_those_above_it()
    {
        string top = Path.GetDirectoryName(Assets.InstalledFile())!;
        string source = Path.Combine(top, "src");
        List<string> map = [.. Rows().Matches(File.ReadAllText(Path.Combine(top, "docs", "architecture.md"))).Select(static row => row.Groups[1].Value)];
        List<string> faults = [];
        foreach (string file in Directory.EnumerateFiles(source, "*.csproj", SearchOption.AllDirectories))
        {
            string project = NameOf(file);
            if (!map.Contains(project))
            {
                faults.Add($"{project} is missing on the map.");
                continue;
            }

            foreach (XElement reference in XDocument.Load(file).Descendants("ProjectReference"))
            {
                string other = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, ((string)reference.Attribute("Include")!).Replace('\\', '/')));
                if (other.StartsWith(source, StringComparison.Ordinal) && map.IndexOf(NameOf(other)) >= map.IndexOf(project))
                {
                    faults.Add($"{project} refers to {NameOf(other)}, which stands below it.");
                }
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));

        string NameOf(string file) => Path.GetRelativePath(source, Path.GetDirectoryName(file)!).Replace('\\', '/');
    }

    [GeneratedRegex(@"^\| `([a-z/]+)` \|", RegexOptions.Multiline)]
    private static partial Regex Rows();
}
