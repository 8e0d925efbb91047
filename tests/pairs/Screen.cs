using System.Text.RegularExpressions;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Tests;

/// <summary>What a player can read on his screen, and press there.</summary>
internal static partial class Screen
{
    /// <summary>A line for each panel.</summary>
    public static string Read(string _ = "") => string.Join('\n', SceneObject.FindComponents<Text>()
        .Where(static text => text.SceneObject.ActiveInHierarchy && text.Value.Trim().Length > 0)
        .GroupBy(static text => PanelOf(text.Transform))
        .Select(static panel => $"{panel.Key}: {string.Join(" | ", panel.Select(static text => text.Value.Replace('\n', ' ')))}"));

    /// <summary>Presses the button with this word, sign or name, or types: "type WORDS". "JOIN beside DUNES" takes the one in the row of that word.</summary>
    /// <returns>What stood in the way; empty when it was done.</returns>
    public static string Press(string what)
    {
        const string Type = "type ";
        if (what.StartsWith(Type, StringComparison.Ordinal))
        {
            if (SceneObject.FindComponents<InputField>().LastOrDefault(static field => field.SceneObject.ActiveInHierarchy) is not { } field)
            {
                return "nowhere to write";
            }

            field.Value = what[Type.Length..];
            return "";
        }

        string[] place = what.Split(" beside ");
        Button[] all = [.. SceneObject.FindComponents<Button>().Where(static button => button is { CanInteract: true, SceneObject.ActiveInHierarchy: true })];
        Button? button = all.Reverse().Where(button => IsCalled(button, place[0])).MinBy(button => place.Length == 1 ? 0 : WordsAround(button.Transform, place[1]));
        if (button is null)
        {
            return $"no such button among {string.Join(", ", all.Select(static button => button.SceneObject.Name).Distinct())}";
        }

        PointerEvent press = new();
        foreach (IPointerClick part in button.SceneObject.GetComponents<IPointerClick>())
        {
            part.OnPointerClick(press);
        }

        return "";
    }

    private static bool IsCalled(Button button, string what) => PathOf(button.Transform).EndsWith(what, StringComparison.Ordinal)
        || button.SceneObject.GetComponentsInChildren<Image>().Any(image => image.Sprite?.Name == what)
        || button.SceneObject.GetComponentsInChildren<Text>().Any(text => Tags().Replace(text.Value, "") == what);

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags();

    /// <summary>In the smallest part of the screen that has both the button and the word.</summary>
    private static int WordsAround(Transform part, string word)
    {
        for (Transform? at = part; at; at = at.Parent)
        {
            Text[] words = at.SceneObject.GetComponentsInChildren<Text>();
            if (words.Any(text => text.Value == word))
            {
                return words.Length;
            }
        }

        return int.MaxValue;
    }

    private static string PathOf(Transform part) => part.Parent is { } parent ? $"{PathOf(parent)}/{part.SceneObject.Name}" : part.SceneObject.Name;

    private static string PanelOf(Transform part)
    {
        for (Transform? at = part; at; at = at.Parent)
        {
            if (at.SceneObject.Name.Contains("Panel", StringComparison.Ordinal))
            {
                return at.SceneObject.Name;
            }
        }

        return part.SceneObject.Name;
    }
}
