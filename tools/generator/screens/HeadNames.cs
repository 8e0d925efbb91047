using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>The lists of names in a head: each element is a type, its text the names that code uses.</summary>
internal static class HeadNames
{
    /// <returns>Type, name, and where the element is when it has another name.</returns>
    public static IEnumerable<(string Type, string Name, string Path, Place Place)> Read(string file, XElement head)
    {
        foreach (XElement list in head.Elements())
        {
            foreach (string word in list.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            {
                int equals = word.IndexOf('=');
                string name = equals < 0 ? word : word[..equals];
                yield return (list.Name.LocalName, name, equals < 0 ? word : word[(equals + 1)..], new Place(file, list));
            }
        }
    }
}
