/*
 * Gathers the 'parts' heads of templates and turns those that share a class name into one
 * generated class with a lookup for each part. ScreenBases.Write calls Add for the layouts it can
 * build and Write once after them, because a class may draw on heads from several layouts. Heads
 * that contradict each other therefore come to light only in Write, as a LayoutError.
 */
namespace Tovan.Generator;

/// <summary>Writes a class for each kind of template that code fills copies of: a property for each part.</summary>
internal sealed class PartClasses
{
    private readonly SortedDictionary<string, List<PartsHead>> _heads = new(StringComparer.Ordinal);

    /// <summary>Checks the templates in a layout, and takes those that the layout itself describes for this module.</summary>
    public void Add(string module, string file, LayoutNode root)
    {
        foreach (LayoutNode node in root.All())
        {
            foreach (PartsHead head in node.Parts)
            {
                foreach ((string type, _, string path, Place place) in head.Names())
                {
                    Elements.Check(node, type, path, place);
                }

                // A layout brought in by 'use' carries its heads into the trees that use it. They
                // are checked there again, but kept only while their own file is being added;
                // otherwise heads.Count would grow with each use and parts would wrongly look
                // optional.
                if (head.Module == module && head.Place.File == file)
                {
                    _heads.TryAdd(head.Class, []);
                    _heads[head.Class].Add(head);
                }
            }
        }
    }

    public void Write(string folder, HashSet<string> written)
    {
        foreach ((string name, List<PartsHead> heads) in _heads)
        {
            string file = Path.Combine(folder, name + ".g.cs");
            written.Add(file);
            Write(name, heads).Save(file);
        }
    }

    private static CodeText Write(string name, List<PartsHead> heads)
    {
        CodeText code = new();
        ScreenBases.WriteUsings(code);
        code.Line("namespace Tovan.UI.Parts;");
        code.Line();
        code.Line($"/// <summary>What code uses of a copy of <c>{name[..^PartsHead.Ending.Length]}</c>.</summary>");
        code.Open($"public sealed class {name}(Transform root)");
        code.Line("public RectTransform Root { get; } = (RectTransform)root;");
        foreach (var same in heads.SelectMany(static h => h.Names()).GroupBy(static n => n.Name))
        {
            (string type, string part, string path, _) = same.First();
            foreach ((string otherType, _, string otherPath, Place place) in same)
            {
                // Heads of one class must agree on a part: 'Icon' in one and 'Icon=Head/Icon' in
                // another differ in path and stop here, at the place of the one that departs from
                // the first.
                if (otherType != type || otherPath != path)
                {
                    throw place.Error($"'{part}' of {name} is the {type} '{path}' elsewhere, but the {otherType} '{otherPath}' here");
                }
            }

            // Several templates may share a class; a part that some of them lack can be missing.
            bool isEverywhere = same.Count() == heads.Count;
            string way = path == part ? $"nameof({part})" : $"\"{path}\"";
            // A nested parts class wraps a RectTransform, so where the part may be missing it is
            // built only around one that was found. With two heads, a TovanText 'Title' in both
            // uses Find; in just one it uses FindAny and a nullable property.
            string found = type.EndsWith(PartsHead.Ending, StringComparison.Ordinal)
                ? isEverywhere ? $"new(PartFinder.Find<RectTransform>(root, {way}))" : $"PartFinder.FindAny<RectTransform>(root, {way}) is {{ }} at{part} ? new(at{part}) : null"
                : $"PartFinder.Find{(isEverywhere ? "" : "Any")}<{type}>(root, {way})";
            code.Line();
            code.Line($"public {type}{(isEverywhere ? "" : "?")} {part} {{ get; }} = {found};");
        }

        code.Close();
        return code;
    }
}
