using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tovan.Engine.Motion;

/// <summary>A value over time, drawn by hand: runs smoothly through its keys and holds the first and last value beyond them.</summary>
/// <remarks>In content: "time value; time value", with the two tangents behind where they matter, and behind them their weights. "straight 0 0; 1 1" has no bends.</remarks>
[ContentRecord]
[JsonConverter(typeof(TextForm))]
public sealed class Curve
{
    private const string StraightMark = "straight ";

    private CurveKey[] _keys = [];

    public Curve()
    {
    }

    public Curve(params ReadOnlySpan<CurveKey> keys) => Keys = keys.ToArray();

    /// <summary>In the order of their times; setting sorts them.</summary>
    public CurveKey[] Keys
    {
        get => _keys;
        set
        {
            _keys = [.. value];
            Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
        }
    }

    /// <summary>The time of the last key.</summary>
    public float EndTime => _keys.Length == 0 ? 0 : _keys[^1].Time;

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    /// <summary>Straight from one point to the other.</summary>
    public static Curve Line(float fromTime, float fromValue, float toTime, float toValue) =>
        Through([(fromTime, fromValue), (toTime, toValue)], isStraight: true);

    /// <summary>Leaves the first point and reaches the second without slope.</summary>
    public static Curve Gentle(float fromTime, float fromValue, float toTime, float toValue) =>
        new(new CurveKey(fromTime, fromValue), new CurveKey(toTime, toValue));

    public static Curve Parse(string text)
    {
        bool isStraight = text.StartsWith(StraightMark, StringComparison.Ordinal);
        string list = isStraight ? text[StraightMark.Length..] : text;
        float[][] rows =
        [
            .. list.Split([';', ','], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(static key => key.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(static number => float.Parse(number, NumberStyles.Float, CultureInfo.InvariantCulture)).ToArray()),
        ];
        if (rows.Any(static row => row.Length is not (2 or 4 or 6)))
        {
            throw new FormatException("a key of a curve is 'time value', 'time value in out' or 'time value in out inWeight outWeight'");
        }

        CurveKey[] keys = Through([.. rows.Select(static row => (row[0], row[1]))], isStraight)._keys;
        Array.Sort(rows, static (a, b) => a[0].CompareTo(b[0]));
        for (int i = 0; i < rows.Length; i++)
        {
            if (rows[i] is [_, _, var inSlope, var outSlope, .. var weights])
            {
                keys[i] = new CurveKey(rows[i][0], rows[i][1], inSlope, outSlope);
                keys[i] = weights is [var intoWeight, var outWeight] ? keys[i] with { InWeight = intoWeight, OutWeight = outWeight } : keys[i];
            }
        }

        return new Curve(keys);
    }

    /// <summary>An empty curve is 0 everywhere.</summary>
    public float Evaluate(float time)
    {
        CurveKey[] keys = _keys;
        if (keys.Length == 0)
        {
            return 0;
        }

        if (!(time > keys[0].Time))
        {
            return keys[0].Value;
        }

        if (time >= keys[^1].Time)
        {
            return keys[^1].Value;
        }

        int low = 0;
        int high = keys.Length - 1;
        while (high - low > 1)
        {
            int middle = (low + high) / 2;
            if (keys[middle].Time <= time)
            {
                low = middle;
            }
            else
            {
                high = middle;
            }
        }

        return Between(keys[low], keys[high], time);
    }

    /// <summary>Another curve with the same keys.</summary>
    public Curve Copy() => new(_keys);

    private static float Between(in CurveKey from, in CurveKey to, float time)
    {
        if (!float.IsFinite(from.OutTangent) || !float.IsFinite(to.InTangent))
        {
            return from.Value;
        }

        float span = to.Time - from.Time;
        float part = (time - from.Time) / span;
        float leave = from.OutWeight;
        float arrive = 1 - to.InWeight;
        if (leave != CurveKey.PlainWeight || to.InWeight != CurveKey.PlainWeight)
        {
            part = SolveTime(leave, arrive, part);
        }

        float first = from.Value + (from.OutTangent * leave * span);
        float second = to.Value - (to.InTangent * to.InWeight * span);
        return Bezier(from.Value, first, second, to.Value, part);
    }

    /// <summary>Weights bend time as well. Halving always ends, whatever the weights; 24 times reach the precision of a float.</summary>
    private static float SolveTime(float first, float second, float part)
    {
        float low = 0;
        float high = 1;
        for (int i = 0; i < 24; i++)
        {
            float middle = (low + high) / 2;
            if (Bezier(0, first, second, 1, middle) < part)
            {
                low = middle;
            }
            else
            {
                high = middle;
            }
        }

        return (low + high) / 2;
    }

    private static float Bezier(float a, float b, float c, float d, float t)
    {
        float s = 1 - t;
        return (s * s * s * a) + (3 * s * s * t * b) + (3 * s * t * t * c) + (t * t * t * d);
    }

    /// <summary>Smooth tangents are flat at peaks and ends, so that the curve never leaves the range of its values.</summary>
    private static Curve Through((float Time, float Value)[] points, bool isStraight)
    {
        Array.Sort(points, static (a, b) => a.Time.CompareTo(b.Time));
        CurveKey[] keys = new CurveKey[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            float before = i > 0 ? Slope(points[i - 1], points[i]) : 0;
            float after = i + 1 < points.Length ? Slope(points[i], points[i + 1]) : 0;
            float smooth = before * after <= 0 ? 0 : 2 * before * after / (before + after);
            keys[i] = new CurveKey(points[i].Time, points[i].Value, isStraight ? before : smooth, isStraight ? after : smooth);
        }

        return new Curve(keys);
    }

    private static float Slope((float Time, float Value) from, (float Time, float Value) to) =>
        to.Time > from.Time ? (to.Value - from.Value) / (to.Time - from.Time) : 0;

    private sealed class TextForm : JsonConverter<Curve>
    {
        public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            try
            {
                return Parse(reader.GetString() ?? "");
            }
            catch (FormatException error)
            {
                throw new JsonException(error.Message, error);
            }
        }

        public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) =>
            writer.WriteStringValue(string.Join("; ", value._keys.Select(static k =>
                string.Create(CultureInfo.InvariantCulture, $"{k.Time} {k.Value} {k.InTangent} {k.OutTangent} {k.InWeight} {k.OutWeight}"))));
    }
}
