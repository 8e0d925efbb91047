namespace Tovan.Generator;

/// <summary>Whether an element that code asks for is there, and can be what code takes it for.</summary>
internal static class Elements
{
    /// <summary>Components that only some elements have; any other is looked for when the layout is read.</summary>
    private static readonly Dictionary<string, string[]> s_owners = new()
    {
        ["TovanText"] = ["text"], ["TovanButton"] = ["button"], ["QaviButton"] = ["button"], ["TovanInputField"] = ["input"], ["Slider"] = ["slider"], ["Toggle"] = ["toggle", "switch"],
        ["DropDown"] = ["dropdown"], ["ScrollView"] = ["scroll"], ["RecycledList"] = ["list"], ["RecycledGrid"] = ["cells"],
        ["GridLayout"] = ["grid"], ["RowLayout"] = ["row", "button"],
    };

    public static void Check(LayoutNode root, string type, string path, Place place)
    {
        LayoutNode node = path == "." ? root : root.Find(path, place) ?? throw place.Error($"code uses '{path}', but no element has this name");

        if (s_owners.TryGetValue(type, out string[]? fitting) && !fitting.Contains(node.Kind) && !node.Components.Contains(type))
        {
            throw place.Error($"'{path}' is a '{node.Kind}', which has no {type}");
        }

        if (type.EndsWith(PartsHead.Ending, StringComparison.Ordinal) && !node.Parts.Exists(p => p.Class == type))
        {
            throw place.Error($"'{path}' has no 'parts' that make it {type}");
        }
    }
}
