using Tovan.CoreDefines.Interfaces;

namespace Tovan.Core.Utils;

/// <summary>Colours for rich text, and shaping for right-to-left scripts.</summary>
public static class ColorUtils
{
    public const string White = "FFFFFF";
    public const string Black = "000000";
    public const string Red = "FF0000";
    public const string Green = "00FF18";
    public const string Orange = "FF9400";
    public const string Gray = "808080";
    public const string Exception = "FF00BD";

    public static string ToColor(string str, string color) => string.IsNullOrEmpty(str) ? str : $"<color=#{color}>{str}</color>";

    /// <summary>A text in Arabic script comes back in display order, any other unchanged. Not for the game's texts: they order themselves.</summary>
    public static string ToRTL(string str) =>
        Single.Singleton<Core>.Inst.GetModule<ITranslateManager>() is { } translation && translation.IsArabicString(str) ? translation.ArbicFixName(str) : str;
}
