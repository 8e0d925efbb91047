/*
 * Holds the range allowed for each wheel setting, which WheelTuning clamps against, together with
 * the measures of the untuned car. A range can be read from its field, from a read-only property
 * or by that property's name through the indexer, and CopyFrom takes over the values of another
 * instance.
 */
using System.Text.Json.Serialization;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How far players may tune the wheels of a model.</summary>
[ContentRecord]
public sealed class WheelTuningLimit
{
    /// <summary>Share of the radius.</summary>
    public MinMaxFloat rimSize = new(-0.2f, 0.2f);

    /// <summary>Share of the width that is seen.</summary>
    public MinMaxFloat wheelWidth = new(-0.5f, 1);

    /// <summary>Metres outward.</summary>
    public MinMaxFloat trackWidth = new(0, 0.5f);

    /// <summary>Metres of travel.</summary>
    public MinMaxFloat suspension = new(-0.1f, 0.1f);

    /// <summary>Degrees.</summary>
    public MinMaxFloat wheelCamber = new(-20, 30);

    public WheelTuningOffset offset = new();

    /// <summary>
    /// Repeats the field for reading; System.Text.Json skips it, as it does the other properties
    /// marked this way.
    /// </summary>
    [JsonIgnore]
    public MinMaxFloat RimSize => rimSize;

    [JsonIgnore]
    public MinMaxFloat WheelWidth => wheelWidth;

    [JsonIgnore]
    public MinMaxFloat TrackWidth => trackWidth;

    [JsonIgnore]
    public MinMaxFloat Suspension => suspension;

    [JsonIgnore]
    public MinMaxFloat WheelCamber => wheelCamber;

    [JsonIgnore]
    public WheelTuningOffset Offset => offset;

    /// <summary>
    /// The key is the exact property name: "RimSize" finds its range, while "rimSize" and "Offset"
    /// both throw.
    /// </summary>
    public MinMaxFloat this[string property] => property switch
    {
        nameof(RimSize) => rimSize,
        nameof(WheelWidth) => wheelWidth,
        nameof(TrackWidth) => trackWidth,
        nameof(Suspension) => suspension,
        nameof(WheelCamber) => wheelCamber,
        _ => throw new IndexOutOfRangeException("Invalid CarParameter.WheelTuning property name!"),
    };

    public void CopyFrom(WheelTuningLimit source)
    {
        rimSize.CopyFrom(source.rimSize);
        wheelWidth.CopyFrom(source.wheelWidth);
        trackWidth.CopyFrom(source.trackWidth);
        suspension.CopyFrom(source.suspension);
        wheelCamber.CopyFrom(source.wheelCamber);
        // Copies the numbers into this object's own offset, so later changes to the source's
        // offset do not reach it.
        offset.CopyFrom(source.offset);
    }
}
