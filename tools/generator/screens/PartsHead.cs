using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>What a template without a class of its own tells the code that fills its copies: the element <c>parts</c> in it.</summary>
internal sealed class PartsHead(string file, XElement element, string usualName)
{
    public const string Element = "parts";

    /// <summary>Ends the name of each class that is written from such a head.</summary>
    public const string Ending = "Parts";

    public string Class { get; } = (element.Attribute("name")?.Value ?? usualName) + Ending;

    public Place Place { get; } = new(file, element);

    /// <summary>Whose code uses it: the project that the file's folder belongs to, or the one that is named.</summary>
    public string Module { get; } = element.Attribute("in")?.Value ?? Path.GetFileName(Path.GetDirectoryName(file)!);

    public IEnumerable<(string Type, string Name, string Path, Place Place)> Names() => HeadNames.Read(file, element);
}
