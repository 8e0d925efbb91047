using System.Xml;
using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>The layouts below the content folder; each file is read once.</summary>
internal sealed class LayoutFiles(string content)
{
    private readonly Dictionary<string, XElement?> _roots = [];

    /// <summary>A tree of its own for whoever asks.</summary>
    /// <param name="location">As <c>use</c> writes it: <c>interface/parts/Close</c>.</param>
    public LayoutNode? Build(string location)
    {
        string file = Path.Combine(content, location + ".xml");
        if (!_roots.TryGetValue(location, out XElement? root))
        {
            _roots[location] = root = File.Exists(file) ? Load(file) : null;
        }

        if (root is null)
        {
            return null;
        }

        LayoutNode built = LayoutNode.Read(this, file, root, Path.GetFileName(location));
        if (ScreenHead.Find(root) is { } head)
        {
            built.Screen = new ScreenHead(file, head);
            built.Location = location;
        }

        return built;
    }

    private static XElement Load(string file)
    {
        try
        {
            return XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException error)
        {
            throw new Place(file, error.LineNumber).Error(error.Message);
        }
    }
}
