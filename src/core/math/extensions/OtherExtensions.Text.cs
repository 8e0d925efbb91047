/*
 * Turns numbers, vectors, bools, strings and collections into text for display in columns. Widths
 * are counted in blanks: s_widths is filled once, GetExtraLength uses it to turn a text's excess
 * width into a character count, and GetFixedLengthString hands that count to PadRight. Number and
 * vector overloads of ToStr pad this way, whereas bools are padded by plain character count and
 * collections are only joined. StrFormat stands apart and only wraps a text in tags.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tovan.Vantorra.Car;

/// <summary>Text for debug displays, padded so that columns line up in a proportional font.</summary>
public static partial class OtherExtensions
{
    public const int _BEFORE = 2;
    public const int _AFTER = 4;
    public const int _NULL = 10;
    public const int _BOOL = 10;
    public const int _FLOAT = 40;
    public const int _DOUBLE = 80;
    public const int _SHORT = 20;
    public const int _INT = 40;
    public const int _LONG = 80;
    public const int _BYTE = 20;

    private const string Gap = "    ";

    // Relative to a blank.
    private static readonly float[] s_widths = MeasureAll(
        (1, " !',.:;Iijl"),
        (1.25f, "()/[\\]frt{|}"),
        (1.5f, "\"_"),
        (2, "*-?^`1sx"),
        (2.25f, "256789EFJLabcdeghknopquvyz"),
        (2.5f, "#$&+034<=>ABKPRSTVXYZ~"),
        (2.75f, "CDGHNOQU"),
        (3.25f, "%mw"),
        (3.5f, "@MW"));

    public static string _BF { get; } = new(' ', _BEFORE);

    public static string _AF { get; } = new(' ', _AFTER);

    /// <summary>
    /// Must stay below s_widths: static initialisers run in textual order, and measuring reads that
    /// table. The letters are 2.75 + 2.75 + 2.25 + 2.25 = 10 blanks wide, which already fills
    /// _NULL, so no padding is added.
    /// </summary>
    public static string _NIL { get; } = "NULL".GetFixedLengthString(_NULL);

    /// <summary>Relative to a blank.</summary>
    public static float GetCharWidth(this char character) => character < s_widths.Length ? s_widths[character] : 3.75f;

    /// <summary>How many characters the text may have so that, padded with blanks, it is about <paramref name="length"/> blanks wide.</summary>
    public static int GetExtraLength(this string str, int length)
    {
        // PadRight counts characters, so whatever each one takes beyond a single blank is summed
        // and later taken off the length. For "1.5" and 40 the surplus is 1 + 0 + 1.25 = 2.25,
        // rounded to 2, which leaves 38 characters.
        float surplus = 0;
        foreach (char character in str)
        {
            surplus += character.GetCharWidth() - 1;
        }

        // A text wider than its column would give a negative count, on which PadRight throws; 0
        // leaves it whole and unpadded.
        return Math.Max(0, length - (int)Math.Round((double)surplus, MidpointRounding.AwayFromZero));
    }

    public static string GetFixedLengthString(this string str, int length) => str.PadRight(str.GetExtraLength(length));

    /// <summary>A length below 1 leaves the text as it is.</summary>
    public static string ToStr(this string? text, int length) =>
        length < 1 ? text ?? "" : text.IsNullOrEmpty() ? _BF + _NIL : _BF + text.GetFixedLengthString(length) + _AF;

    /// <summary>
    /// The length applies to each component, not to the whole text.
    /// </summary>
    public static string ToStr(this Vector4 value, int length = _FLOAT) =>
        $"{_BF}(x: {Part(value.X, length)},   y: {Part(value.Y, length)},   z: {Part(value.Z, length)},   w: {Part(value.W, length)}){_AF}";

    public static string ToStr(this Quaternion value, int length = _FLOAT) => new Vector4(value.X, value.Y, value.Z, value.W).ToStr(length);

    public static string ToStr(this Vector3 value, int length = _FLOAT) =>
        $"{_BF}(x: {Part(value.X, length)},   y: {Part(value.Y, length)},   z: {Part(value.Z, length)}){_AF}";

    public static string ToStr(this Vector2 value, int length = _FLOAT) =>
        $"{_BF}(x: {Part(value.X, length)},   y: {Part(value.Y, length)}){_AF}";

    public static string ToStr(this Vector4? value, int length = _FLOAT) => value?.ToStr(length) ?? _BF + _NIL;

    public static string ToStr(this Quaternion? value, int length = _FLOAT) => value?.ToStr(length) ?? _BF + _NIL;

    public static string ToStr(this Vector3? value, int length = _FLOAT) => value?.ToStr(length) ?? _BF + _NIL;

    public static string ToStr(this Vector2? value, int length = _FLOAT) => value?.ToStr(length) ?? _BF + _NIL;

    public static string ToStr(this bool value) => _BF + (value ? "True" : "False").PadRight(_BOOL);

    public static string ToStr(this bool? value) => value?.ToStr() ?? _BF + _NIL;

    /// <summary>Any number; without a length, wider types get wider columns.</summary>
    public static string ToStr<T>(this T value, int? length = null) where T : struct, INumber<T> =>
        _BF + value.ToString(null, CultureInfo.InvariantCulture).GetFixedLengthString(length ?? ColumnOf<T>());

    public static string ToStr<T>(this T? value, int? length = null) where T : struct, INumber<T> => value?.ToStr(length) ?? _BF + _NIL;

    /// <summary>The entries of an array, a list, a queue or a stack.</summary>
    public static string ToStr<T>(this IReadOnlyCollection<T>? items) =>
        items is null ? "NULL" : items.Count == 0 ? "EMPTY" : string.Join(Gap, items);

    /// <summary>
    /// Keys and values go through their own ToString, not the padded overloads, so nothing is
    /// aligned here.
    /// </summary>
    public static string ToStr<TKey, TValue>(this Dictionary<TKey, TValue>? map) where TKey : notnull =>
        map is null ? "NULL" : map.Count == 0 ? "EMPTY" : string.Join(Gap, map.Select(static entry => $"{{ {entry.Key}  {entry.Value} }}"));

    /// <summary>Marks a text as bold, coloured and sized, from the inside out.</summary>
    public static string StrFormat(this string message, string? colorFont = null, bool boldFont = false, int sizeFont = 0)
    {
        message = boldFont ? $"<b>{message}</b>" : message;
        message = colorFont.IsNullOrEmpty() ? message : $"<color={colorFont}>{message}</color>";
        // Only 0 leaves the size out; a negative one is written as given.
        return sizeFont == 0 ? message : $"<size={sizeFont}>{message}</size>";
    }

    /// <summary>
    /// The suffix is added before padding, so it uses up part of the column.
    /// </summary>
    private static string Part(float value, int length) => (value.ToString(CultureInfo.InvariantCulture) + " F").GetFixedLengthString(length);

    /// <summary>
    /// Goes by size in bytes alone: float shares _INT with int, and double and the 16-byte decimal
    /// share _LONG. Changing _FLOAT or _DOUBLE therefore does not alter the generic ToStr.
    /// </summary>
    private static int ColumnOf<T>() => Unsafe.SizeOf<T>() switch
    {
        1 => _BYTE,
        2 => _SHORT,
        4 => _INT,
        _ => _LONG,
    };

    private static float[] MeasureAll(params ReadOnlySpan<(float Width, string Characters)> rows)
    {
        float[] widths = new float['~' + 1];
        // Characters that no row lists keep the width GetCharWidth gives to those beyond the
        // table.
        Array.Fill(widths, 3.75f);
        foreach ((float width, string characters) in rows)
        {
            foreach (char character in characters)
            {
                // The table ends at '~', so a row holding a later character would throw here
                // during type initialisation.
                widths[character] = width;
            }
        }

        return widths;
    }
}
