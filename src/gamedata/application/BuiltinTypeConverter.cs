using System.Globalization;
using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Config;

/// <summary>Reads numbers, dates, versions, colours, vectors and rectangles from texts.</summary>
public sealed class BuiltinTypeConverter : ITypeConverter
{
    private static readonly HashSet<Type> s_types = [typeof(Version), typeof(Colour), typeof(Vector2), typeof(Vector3), typeof(Vector4), typeof(Rect)];

    public bool Support(Type type) => Type.GetTypeCode(type) is not (TypeCode.Object or TypeCode.Empty or TypeCode.DBNull) ? !type.IsEnum : s_types.Contains(type);

    public object Convert(Type type, object value) => value switch
    {
        _ when type.IsInstanceOfType(value) => value,
        string text when type == typeof(bool) => ReadBoolean(text),
        string text when s_types.Contains(type) => Read(type, text) ?? throw new FormatException($"This value \"{text}\" cannot be converted to the type \"{type.Name}\""),
        _ => System.Convert.ChangeType(value, type, CultureInfo.InvariantCulture),
    };

    private static bool ReadBoolean(string text) => text.Trim().ToLowerInvariant() switch
    {
        "true" or "yes" => true,
        "false" or "no" => false,
        _ => throw new FormatException($"This value \"{text}\" cannot be converted to the type \"{nameof(Boolean)}\""),
    };

    private static object? Read(Type type, string text)
    {
        if (type == typeof(Version))
        {
            return Version.TryParse(text, out Version? version) ? version : null;
        }

        if (type == typeof(Colour))
        {
            return Colour.TryParse(text, out Colour colour) ? colour : null;
        }

        return ReadNumbers(text) switch
        {
            [var x, var y] when type == typeof(Vector2) => new Vector2(x, y),
            [var x, var y, var z] when type == typeof(Vector3) => new Vector3(x, y, z),
            [var x, var y, var z, var w] when type == typeof(Vector4) => new Vector4(x, y, z, w),
            [var x, var y, var width, var height] when type == typeof(Rect) => new Rect(x, y, width, height),
            _ => null,
        };
    }

    /// <summary>"(1, 2, 3)", with or without its brackets.</summary>
    private static float[]? ReadNumbers(string text)
    {
        text = text.Trim();
        text = text.StartsWith('(') ? text[1..] : text;
        text = text.EndsWith(')') ? text[..^1] : text;
        string[] parts = text.Split(',', StringSplitOptions.RemoveEmptyEntries);
        float[] numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
            {
                return null;
            }
        }

        return numbers;
    }
}
