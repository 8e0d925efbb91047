using System.Globalization;

namespace Tovan.Core.Utils;

/// <summary>Keeps the texts of numbers that screens show again and again. A number has one text: the format it was first asked for with stays.</summary>
public static class NumberCache
{
    private static readonly Dictionary<int, string> numberDict = [];

    public static string Get(int number, string? format = null)
    {
        if (!numberDict.TryGetValue(number, out string? text))
        {
            numberDict[number] = text = number.ToString(format, CultureInfo.InvariantCulture);
        }

        return text;
    }
}
