using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Tovan.Engine.Maths;

namespace QaviFramework;

/// <summary>Reads "(1, 2, 3, 4)".</summary>
public static class QuaternionExtensions
{
    /// <exception cref="FormatException">Not four numbers in brackets.</exception>
    public static Quaternion Parse(string text)
    {
        Vector4 parts = Vector4Extensions.Parse(text);
        return new Quaternion(parts.X, parts.Y, parts.Z, parts.W);
    }
}

/// <summary>Reads "(1, 2)".</summary>
public static class Vector2Extensions
{
    /// <exception cref="FormatException">Not two numbers in brackets.</exception>
    public static Vector2 Parse(string text) => TryParse(text, out Vector2 v) ? v : throw new FormatException();

    /// <summary>False for another form.</summary>
    /// <exception cref="FormatException">A part is no number.</exception>
    public static bool TryParse(string text, out Vector2 v)
    {
        float[] parts = NumbersIn(text, 2);
        v = parts.Length == 0 ? default : new Vector2(parts);
        return parts.Length > 0;
    }

    /// <summary>Nothing when the text has another form or another number of parts.</summary>
    internal static float[] NumbersIn(string text, int count) =>
        text.Length >= 2 && text[0] == '(' && text[^1] == ')' && text[1..^1].Split(',') is var parts && parts.Length == count
            ? Array.ConvertAll(parts, static part => float.Parse(part, CultureInfo.InvariantCulture))
            : [];
}

/// <summary>Reads "(1, 2, 3)".</summary>
public static class Vector3Extensions
{
    /// <exception cref="FormatException">Not three numbers in brackets.</exception>
    public static Vector3 Parse(string text) => TryParse(text, out Vector3 v) ? v : throw new FormatException();

    /// <summary>False for another form.</summary>
    /// <exception cref="FormatException">A part is no number.</exception>
    public static bool TryParse(string text, out Vector3 v)
    {
        float[] parts = Vector2Extensions.NumbersIn(text, 3);
        v = parts.Length == 0 ? default : new Vector3(parts);
        return parts.Length > 0;
    }
}

/// <summary>Reads "(1, 2, 3, 4)".</summary>
public static class Vector4Extensions
{
    /// <exception cref="FormatException">Not four numbers in brackets.</exception>
    public static Vector4 Parse(string text) => TryParse(text, out Vector4 v) ? v : throw new FormatException();

    /// <summary>False for another form.</summary>
    /// <exception cref="FormatException">A part is no number.</exception>
    public static bool TryParse(string text, out Vector4 v)
    {
        float[] parts = Vector2Extensions.NumbersIn(text, 4);
        v = parts.Length == 0 ? default : new Vector4(parts);
        return parts.Length > 0;
    }
}

/// <summary>Reads "(x:1, y:2, width:3, height:4)".</summary>
public static partial class RectExtensions
{
    /// <exception cref="FormatException">The text has another form.</exception>
    public static Rect Parse(string text) => TryParse(text, out Rect rect) ? rect : throw new FormatException($"The string {text} can not convert to Rect.");

    public static bool TryParse(string text, out Rect rect)
    {
        rect = default;
        Match match = Form().Match(text);
        if (!match.Success || !Try(1, out float x) || !Try(2, out float y) || !Try(3, out float width) || !Try(4, out float height))
        {
            return false;
        }

        rect = new Rect(x, y, width, height);
        return true;

        bool Try(int group, out float number) => float.TryParse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture, out number);
    }

    [GeneratedRegex(@"^\(x:(.*), y:(.*), width:(.*), height:(.*)\)$")]
    private static partial Regex Form();
}
