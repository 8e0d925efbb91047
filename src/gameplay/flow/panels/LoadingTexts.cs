using System.Globalization;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How the loading screens write numbers.</summary>
internal static class LoadingTexts
{
    /// <param name="part">0 to 1.</param>
    public static string Percent(float part) => (part * 100).ToString("F2", CultureInfo.InvariantCulture);
}
