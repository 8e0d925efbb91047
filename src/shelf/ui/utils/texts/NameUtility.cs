using System.Text.RegularExpressions;

namespace QaviFramework;

/// <summary>The rules for names that layouts give to their parts and that code turns into members.</summary>
public static partial class NameUtility
{
    public const string FirstName = "";
    public const string ComponentName = "";
    public const string DataName = "";
    public const string EventName = "Event";
    public const string UIName = "UI";
    public const string NameRegex = "[^a-z0-9A-Z_]";
    public const bool Big = false;

    public static bool CheckFirstName(string? name, string? otherName) => !string.IsNullOrEmpty(name) && name.StartsWith(otherName ?? "", StringComparison.Ordinal);

    public static bool CheckComponentName(string? name) => CheckFirstName(name, ComponentName);

    public static bool CheckDataName(string? name) => CheckFirstName(name, DataName);

    public static bool CheckEventName(string? name) => CheckFirstName(name, EventName);

    public static bool CheckUIName(string? name) => CheckFirstName(name, UIName);

    /// <summary>The name as it is.</summary>
    public static string ChangeToBigName(string name, string otherName) => name;

    public static string ToFirstUpper(string name) => ToUpperByIndex(name, 0);

    /// <summary>A qualified name with a capital at that place; what is no letter becomes "A".</summary>
    public static string ToUpperByIndex(string name, uint index)
    {
        if (string.IsNullOrEmpty(name))
        {
            Logger.LogError("名字是空的 无法判断 请检查");
            return name;
        }

        string qualified = GetQualifiedName(name);
        if (index >= qualified.Length)
        {
            Logger.LogError("替换后名称长度不符 {0} 长度:{1} < {2}", qualified, qualified.Length, index);
            return qualified;
        }

        char at = qualified[(int)index];
        char upper = char.IsAsciiLetter(at) ? char.ToUpperInvariant(at) : 'A';
        return qualified[..(int)index] + upper + qualified[((int)index + 1)..];
    }

    /// <summary>Without the mark of a clone and all that a member's name cannot hold.</summary>
    public static string GetQualifiedName(string name) => Unfit().Replace(name.Replace("(Clone)", ""), "");

    [GeneratedRegex(NameRegex)]
    private static partial Regex Unfit();
}
