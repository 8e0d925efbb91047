using System.Globalization;
using System.Reflection;
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Stage;

namespace Tovan.Screens.Tests;

/// <summary>Layouts may change their looks at will, but not what code counts on.</summary>
public sealed class ContractTests : FreshWorld
{
    private static readonly Dictionary<string, string> s_options = new()
    {
        ["layer"] = "Layer", ["options"] = "PanelOption", ["stack"] = "StackOption", ["priority"] = "Priority", ["window"] = "WindowOption",
        ["full"] = "IsFullPanel", ["open"] = "OpenAniType", ["close"] = "CloseAniType", ["kind"] = "ViewWindowType",
    };

    [Fact]
    public void Every_layout_keeps_the_options_names_events_and_children_that_code_counts_on()
    {
        List<string> missing = [];
        UIBindVo screen = default;
        Transform root = null!;
        string[] contracts = [.. ReadContracts()];

        // A new screen owes nothing yet, but none may go missing.
        Assert.Empty(contracts.Where(static l => l[0] != ' ').Select(static l => l.Split(' ')[0]).Except(BareScreens.All.Select(static s => s.ResName)));
        foreach (string line in contracts)
        {
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (line[0] != ' ')
            {
                screen = BareScreens.All.Find(s => s.ResName == words[0]);
                root = Assets.Load<Template>(screen.ResPath)!.Root.Transform;
                CheckOptions(screen, words[1..], missing);
                continue;
            }

            foreach (string word in words[1..])
            {
                bool isThere = words[0] switch
                {
                    "names" => screen.BaseType!.GetProperty(word) is not null,
                    "events" => HasEvent(screen.BaseType!, word),
                    _ => FindChild(root, word.Replace("%20", " ", StringComparison.Ordinal)) is not null,
                };
                if (!isThere)
                {
                    missing.Add($"{screen.ResName} has no {words[0][..^1]} {word}");
                }
            }
        }

        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    private static IEnumerable<string> ReadContracts()
    {
        using StreamReader reader = new(typeof(ContractTests).Assembly.GetManifestResourceStream("contracts.txt")!);
        return [.. reader.ReadToEnd().Split('\n').Where(static l => l.Length > 0 && l[0] != '#')];
    }

    private static void CheckOptions(UIBindVo screen, string[] options, List<string> wrong)
    {
        object bare = Activator.CreateInstance(screen.CreatorType)!;
        foreach (string[] pair in options.Select(static o => o.Split('=')))
        {
            object? value = screen.BaseType.GetProperty(s_options[pair[0]])!.GetValue(bare);
            string text = Convert.ToString(value, CultureInfo.InvariantCulture)!;
            if (!string.Equals(text, pair[1], StringComparison.OrdinalIgnoreCase))
            {
                wrong.Add($"{screen.ResName}: {pair[0]} is {text}, not {pair[1]}");
            }
        }
    }

    private static bool HasEvent(Type screen, string text)
    {
        string[] parts = text.Split(':');
        Type? type = screen.GetProperty(parts[0], BindingFlags.Instance | BindingFlags.NonPublic)?.PropertyType;
        return parts.Length == 1
            ? type == typeof(UIEventP0)
            : type is { IsGenericType: true } && type.GenericTypeArguments[0].Name == parts[1] switch { "bool" => "Boolean", "float" => "Single", _ => "String" };
    }

    private static Transform? FindChild(Transform root, string path)
    {
        bool isSearched = path[0] == '~';
        path = path.TrimStart('~');
        Transform? at = root;
        string[] steps = path.Split('>');
        for (int i = 0; i < steps.Length && at is not null; i++)
        {
            string step = steps[i];
            if (i < steps.Length - 1 || step.EndsWith(']'))
            {
                // A bound name, perhaps with a row template of that list.
                string[] parts = step.TrimEnd(']').Split('[');
                at = Bound(root, at, parts[0]);
                at = parts.Length > 1 && at is not null ? at.SceneObject.GetComponent<RecycledView>()?.Content.Find(parts[1]) : at;
            }
            else if (step != ".")
            {
                at = step.Split(':') is { Length: > 1 } names ? names.Aggregate((Transform?)at, static (t, name) => t?.FindDeep(name))
                    : at.Find(step) ?? (isSearched ? at.FindDeep(step[(step.LastIndexOf('/') + 1)..]) : null);
            }
        }

        return at;
    }

    private static Transform? Bound(Transform root, Transform at, string name) =>
        ReferenceEquals(at, root) && root.SceneObject.GetComponent<UIBindComponentTable>()!.AllBindDic.TryGetValue(name, out Component? component)
            ? component!.Transform
            : at.Find(name) ?? at.FindDeep(name);
}
