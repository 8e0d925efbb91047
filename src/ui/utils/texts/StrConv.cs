/*
 * Reads numbers, enumerations and separated lists from text with the invariant culture. The
 * methods that return a bool for a fixed number type go through To, which logs text that does not
 * parse; those that return the number itself call ToNumber directly and log nothing. ToNumber
 * chooses its parser by TypeExt.GetNumericType. ToArr splits a text and reads the pieces with a
 * given parser or with ParseAny, which goes through double instead. Unknown enumeration names
 * throw, whereas bad numbers give zero or a chosen default.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Turns texts into numbers, enumerations and lists, whatever the system's language. What does not parse gives zero.</summary>
public static class StrConv
{
    // Between the items of nested lists, the outermost first.
    public const string ArrSplitLv1 = "|";
    public const string ArrSplitLv2 = "*";
    public const string ArrSplitLv3 = "$";
    public const string ArrSplitLv4 = "#";
    /// <summary>
    /// These repeat the four strings above as characters, so both sets have to change together.
    /// </summary>
    public const char ChrArrSplitLv1 = '|';
    public const char ChrArrSplitLv2 = '*';
    public const char ChrArrSplitLv3 = '$';
    public const char ChrArrSplitLv4 = '#';

    /// <summary>
    /// A comma is skipped as a group mark and is no decimal sign: "1,234.5" gives 1234.5, and "1,5"
    /// gives 15.
    /// </summary>
    private const NumberStyles FloatStyle = NumberStyles.Float | NumberStyles.AllowThousands;

    private static readonly CultureInfo s_culture = CultureInfo.InvariantCulture;

    public static bool ToU16(string? valueIn, out ushort valueOut) => To(valueIn, out valueOut, "UInt16.TryParse error");

    public static bool ToU32(string? valueIn, out uint valueOut) => To(valueIn, out valueOut, "UInt32.TryParse error");

    /// <summary>
    /// Whole numbers may have a sign and outer blanks but no fraction, so "1.5" is logged and gives
    /// false and 0.
    /// </summary>
    public static bool ToI32(string? valueIn, out int valueOut) => To(valueIn, out valueOut, "Int32.TryParse error");

    public static bool ToByte(string? valueIn, out byte valueOut) => To(valueIn, out valueOut, "Byte.TryParse error");

    /// <param name="valueIn">Without a text: 0 and false, and no word in the log.</param>
    /// <param name="valueOut">The number times <paramref name="per"/>.</param>
    /// <param name="per">A factor.</param>
    public static bool ToFloat(string? valueIn, out float valueOut, float per = 1)
    {
        bool isNumber = To(valueIn, out valueOut, "float.TryParse error");
        // "250" with a factor of 0.001 gives 0.25. After a failure the value is 0 here, and a
        // finite factor leaves it so.
        valueOut *= per;
        return isNumber;
    }

    /// <summary>
    /// Empty, malformed, negative and too large texts come back as 0, which a caller cannot tell
    /// from a real "0".
    /// </summary>
    public static uint ToU32(string? value) => ToNumber(value, 0u);

    public static ulong ToU64(string? value) => ToNumber(value, 0ul);

    public static int ToI32(string? value) => ToNumber(value, 0);

    /// <summary>A whole number of thousandths.</summary>
    public static float ToPer1000(string? value) => ToU32(value) * 0.001f;

    /// <summary>False, and zero, for what is no number and for types that are none.</summary>
    public static bool ToNumber<T>(string? input, [MaybeNull] out T output)
    {
        // Each arm boxes its value as exactly the type that was looked up, because the cast below
        // unboxes and does not convert. Enumerations and nullable numbers are not in the table, so
        // they reach the last arm and give false.
        object? number = typeof(T).GetNumericType() switch
        {
            NumericType.Byte => byte.TryParse(input, NumberStyles.Integer, s_culture, out byte v) ? v : null,
            NumericType.SByte => sbyte.TryParse(input, NumberStyles.Integer, s_culture, out sbyte v) ? v : null,
            NumericType.Int16 => short.TryParse(input, NumberStyles.Integer, s_culture, out short v) ? v : null,
            NumericType.Int32 => int.TryParse(input, NumberStyles.Integer, s_culture, out int v) ? v : null,
            NumericType.Int64 => long.TryParse(input, NumberStyles.Integer, s_culture, out long v) ? v : null,
            NumericType.UInt16 => ushort.TryParse(input, NumberStyles.Integer, s_culture, out ushort v) ? v : null,
            NumericType.UInt32 => uint.TryParse(input, NumberStyles.Integer, s_culture, out uint v) ? v : null,
            NumericType.UInt64 => ulong.TryParse(input, NumberStyles.Integer, s_culture, out ulong v) ? v : null,
            NumericType.Float => float.TryParse(input, FloatStyle, s_culture, out float v) ? v : null,
            NumericType.Double => double.TryParse(input, FloatStyle, s_culture, out double v) ? v : null,
            NumericType.Decimal => decimal.TryParse(input, NumberStyles.Number, s_culture, out decimal v) ? v : null,
            _ => null,
        };
        output = number is null ? default : (T)number;
        return number is not null;
    }

    /// <summary>
    /// The default also stands in for a number out of range: "300" as a byte with the default 7
    /// gives 7.
    /// </summary>
    public static T ToNumber<T>(string? input, T defValue) => ToNumber(input, out T? number) ? number! : defValue;

    /// <exception cref="ArgumentException">The text names no member.</exception>
    public static T ToEnum<T>(string value) where T : struct => (T)Enum.Parse(typeof(T), value);

    /// <exception cref="ArgumentException">The text names no member.</exception>
    public static bool ToEnum<T>(string valueIn, out T valueOut) where T : struct
    {
        // Failure is an exception here, so the result is only ever true. Enum.Parse also accepts
        // digits, even for a value that has no named member.
        valueOut = ToEnum<T>(valueIn);
        return true;
    }

    /// <summary>Empty pieces count.</summary>
    /// <exception cref="InvalidOperationException">Nothing tells how to read an item.</exception>
    public static bool ToArr<T>(string? valueIn, string separator, out T[] valueOut, Func<string, T>? parse)
    {
        // This comes before the parser is looked at, so a missing one goes unnoticed for an empty
        // text.
        if (string.IsNullOrEmpty(valueIn))
        {
            valueOut = [];
            return true;
        }

        string[] pieces = valueIn.Split(separator);
        // For strings the pieces already are the result and the parser is not called; a missing
        // parser throws only when the cast fails.
        valueOut = pieces as T[] ?? ToArr(pieces, parse ?? throw new InvalidOperationException("如果项非string类型，则必需设置解析器"));
        return true;
    }

    public static T[] ToArr<T>(string[] values, Func<string, T> parse) => Array.ConvertAll(values, new Converter<string, T>(parse));

    public static T[] ToArr<T>(string? value, string separator = ArrSplitLv1)
    {
        // The result can be ignored, since the call returns true or throws. As int, "1|2||x" gives
        // 1, 2, 0, 0.
        ToArr(value, separator, out T[] items, ParseAny<T>);
        return items;
    }

    /// <summary>Numbers are read with their fraction and then rounded, halves to the even neighbour.</summary>
    public static T ParseAny<T>(string value)
    {
        // Has to come before the number path, as Convert cannot turn a double into an enumeration.
        // An unknown name throws instead of giving the default.
        if (typeof(T).IsEnum)
        {
            return (T)Enum.Parse(typeof(T), value);
        }

        if (value is T text)
        {
            return text;
        }

        if (!double.TryParse(value, FloatStyle, s_culture, out double number))
        {
            return default!;
        }

        try
        {
            // As int, "2.5" gives 2 and "3.5" gives 4. As byte, "300" overflows, is logged and
            // gives 0. Whole numbers beyond 2^53 come out rounded to what a double can hold.
            return (T)Convert.ChangeType(number, typeof(T), s_culture);
        }
        catch (Exception error) when (error is InvalidCastException or OverflowException or FormatException)
        {
            Log.Error("Error:" + error.Message + error.StackTrace);
            return default!;
        }
    }

    private static bool To<T>(string? text, out T number, string problem)
        where T : struct
    {
        if (ToNumber(text, out number))
        {
            return true;
        }

        // A null or empty text counts as not filled in, so it fails quietly.
        if (!string.IsNullOrEmpty(text))
        {
            Log.Error(problem);
        }

        return false;
    }
}
