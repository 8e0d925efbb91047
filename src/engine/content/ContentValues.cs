using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Content;

/// <summary>Turns the text of attributes into values. Numbers are written with a point, vectors as numbers with blanks, lists with commas or semicolons.</summary>
public static class ContentValues
{
    private static readonly ConcurrentDictionary<Type, Func<string, object>?> s_parsers = new();

    /// <summary>Makes a type readable that has no static <c>Parse</c> of its own.</summary>
    public static void Register<T>(Func<string, T> parse) where T : notnull => s_parsers[typeof(T)] = text => parse(text);

    public static T Parse<T>(string text) => (T)Parse(typeof(T), text)!;

    /// <exception cref="FormatException">The text is no value of this type.</exception>
    public static object? Parse(Type type, string text)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
        {
            return text.Length == 0 ? null : Parse(inner, text);
        }

        if (ItemType(type) is { } item)
        {
            return MakeList(type, item, [.. SplitList(text).Select(part => Parse(item, part))]);
        }

        if (s_parsers.GetOrAdd(type, FindParser) is not { } parse)
        {
            throw new FormatException($"a {type.Name} cannot be written as text");
        }

        try
        {
            return parse(text.Trim());
        }
        catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
        {
            throw new FormatException($"'{text}' is no {type.Name}", error);
        }
    }

    /// <summary>The type of the entries of an array or a generic list, else null.</summary>
    internal static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(List<>) || type.GetGenericTypeDefinition() == typeof(IReadOnlyList<>)) ? type.GetGenericArguments()[0]
        : null;

    /// <summary>The types of key and value of a dictionary or a class made from one, else null.</summary>
    internal static Type[]? MapTypes(Type? type)
    {
        while (type is not null && !(type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>)))
        {
            type = type.BaseType;
        }

        return type?.GetGenericArguments();
    }

    internal static object MakeList(Type type, Type item, object?[] items)
    {
        if (type.IsArray || type.IsInterface)
        {
            Array array = Array.CreateInstance(item, items.Length);
            items.CopyTo(array, 0);
            return array;
        }

        IList list = (IList)Activator.CreateInstance(type)!;
        foreach (object? entry in items)
        {
            list.Add(entry);
        }

        return list;
    }

    /// <summary>With a semicolon anywhere these divide the entries, so that an entry may hold commas.</summary>
    internal static string[] SplitList(string text) =>
        text.Split(text.Contains(';') ? ';' : ',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private static Func<string, object>? FindParser(Type type)
    {
        if (type == typeof(string))
        {
            return static text => text;
        }

        if (type == typeof(bool))
        {
            return static text => bool.Parse(text);
        }

        if (type.IsEnum)
        {
            return text => Enum.TryParse(type, text, ignoreCase: true, out object? value) ? value! : throw new FormatException();
        }

        if (type == typeof(Vector2))
        {
            return static text => Numbers(text, 2) is [var x, var y] ? new Vector2(x, y) : throw new FormatException();
        }

        if (type == typeof(Vector3))
        {
            return static text => Numbers(text, 3) is [var x, var y, var z] ? new Vector3(x, y, z) : throw new FormatException();
        }

        if (type == typeof(Vector4))
        {
            return static text => Numbers(text, 4) is [var x, var y, var z, var w] ? new Vector4(x, y, z, w) : throw new FormatException();
        }

        if (type == typeof(Quaternion))
        {
            // Three numbers are Euler angles in degrees, one a turn about the upright axis, four a quaternion as it is.
            return static text => Numbers(text, 0) switch
            {
                [var y] => Rotations.FromEuler(new Vector3(0, y, 0)),
                [var x, var y, var z] => Rotations.FromEuler(new Vector3(x, y, z)),
                [var x, var y, var z, var w] => new Quaternion(x, y, z, w),
                _ => throw new FormatException(),
            };
        }

        if (type == typeof(Rect))
        {
            return static text => Numbers(text, 4) is [var x, var y, var width, var height] ? new Rect(x, y, width, height) : throw new FormatException();
        }

        if (type == typeof(Colour))
        {
            // Colours of the game's data fall back to white; a content file is told of its slip.
            return static text => Colour.TryParse(text, out Colour colour) ? colour : throw new FormatException();
        }

        // Numbers, dates and our own value types bring a Parse of their own.
        const BindingFlags isStatic = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        if (type.GetMethod("Parse", isStatic, [typeof(string), typeof(IFormatProvider)]) is { } withCulture && withCulture.ReturnType == type)
        {
            return text => Call(withCulture, text, CultureInfo.InvariantCulture);
        }

        return type.GetMethod("Parse", isStatic, [typeof(string)]) is { } plain && plain.ReturnType == type ? text => Call(plain, text) : null;
    }

    private static object Call(MethodInfo parse, params object[] arguments)
    {
        try
        {
            return parse.Invoke(null, arguments)!;
        }
        catch (TargetInvocationException error)
        {
            throw new FormatException(error.InnerException!.Message, error.InnerException);
        }
    }

    /// <summary>One number alone stands for all of them.</summary>
    private static float[] Numbers(string text, int count)
    {
        string[] parts = text.Split([' ', ',', '\t', '\n'], StringSplitOptions.RemoveEmptyEntries);
        float[] numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            numbers[i] = float.Parse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture);
        }

        return numbers.Length == 1 && count > 1 ? [.. Enumerable.Repeat(numbers[0], count)] : numbers;
    }
}
