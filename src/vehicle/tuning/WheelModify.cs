using System.Globalization;
using Tovan.Core;

namespace Tovan.Vantorra.Car;

/// <summary>A player's tuning of one axle; 0 is the untuned value of each.</summary>
public sealed class WheelModify
{
    private const float Least = 0.000001f;

    /// <summary>Share of the radius.</summary>
    public Observable<float> RimSize;

    /// <summary>Share of the width that is seen.</summary>
    public Observable<float> WheelWidth;

    /// <summary>Metres outward.</summary>
    public Observable<float> TrackWidth;

    /// <summary>Metres of travel.</summary>
    public Observable<float> Suspension;

    /// <summary>Degrees.</summary>
    public Observable<float> WheelCamber;

    /// <summary>In the order in which they are written.</summary>
    internal static readonly string[] Names = [nameof(RimSize), nameof(WheelWidth), nameof(TrackWidth), nameof(Suspension), nameof(WheelCamber)];

    /// <summary>0, and nothing to set, under any other name. Setting tells those who watch the value.</summary>
    public float this[string property]
    {
        get => property switch
        {
            nameof(RimSize) => RimSize,
            nameof(WheelWidth) => WheelWidth,
            nameof(TrackWidth) => TrackWidth,
            nameof(Suspension) => Suspension,
            nameof(WheelCamber) => WheelCamber,
            _ => 0,
        };
        set
        {
            switch (property)
            {
                case nameof(RimSize):
                    RimSize.Value = value;
                    break;
                case nameof(WheelWidth):
                    WheelWidth.Value = value;
                    break;
                case nameof(TrackWidth):
                    TrackWidth.Value = value;
                    break;
                case nameof(Suspension):
                    Suspension.Value = value;
                    break;
                case nameof(WheelCamber):
                    WheelCamber.Value = value;
                    break;
            }
        }
    }

    /// <summary>Tells nobody.</summary>
    public void Copy(WheelModify modify)
    {
        Take(ref RimSize, modify.RimSize);
        Take(ref WheelWidth, modify.WheelWidth);
        Take(ref TrackWidth, modify.TrackWidth);
        Take(ref Suspension, modify.Suspension);
        Take(ref WheelCamber, modify.WheelCamber);
    }

    /// <summary>Takes the places of five sliders within what the model allows.</summary>
    public void Copy(CarParameter parameter, EditorWheelModify modify)
    {
        foreach (string name in Names)
        {
            this[name] = parameter.wheelTuningLimit[name].Lerp(modify[name]);
        }
    }

    public void ToDefault()
    {
        foreach (string name in Names)
        {
            this[name] = 0;
        }
    }

    public bool IsDefault() => Array.TrueForAll(Names, name => MathF.Abs(this[name]) < Least);

    public bool Equals(WheelModify modify) => Array.TrueForAll(Names, name => MathF.Abs(this[name] - modify[name]) < Least);

    /// <summary>Name and number of all that is tuned.</summary>
    public List<(string Name, string Number)> GetDatas() =>
        [.. Names.Where(name => MathF.Abs(this[name]) >= Least).Select(name => (name, this[name].ToString("F3", CultureInfo.InvariantCulture)))];

    private static void Take(ref Observable<float> target, Observable<float> source)
    {
        (source.OnChanged, source.OnChangedTo, source.OnChangedFromTo) = (target.OnChanged, target.OnChangedTo, target.OnChangedFromTo);
        target = source;
    }
}
