using System.Globalization;

namespace Tovan.Vantorra.Car;

/// <summary>What a row of samples tells: where it lies, how far it swings, whether it still grows and how often it turns.</summary>
public readonly struct StatisticsData
{
    /// <summary>Smaller changes are none.</summary>
    private const float Jitter = 0.0001f;

    private StatisticsData(List<float> samples, uint density)
    {
        SampleSet = samples;
        SampleSetSize = samples.Count;
        DENSITY_ELIMINATE = density;
        (Min, Max, MinIndex, MaxIndex) = GetMinMax(samples);
        Average = samples.Sum() / samples.Count;
        foreach (float sample in samples)
        {
            Variance += (sample - Average) * (sample - Average);
        }

        Variance /= samples.Count;
        TotalIncrease = samples[^1] - samples[0];
        AverageIncrease = samples.Count < 2 ? 0 : TotalIncrease / (samples.Count - 1);
        ExtremePointIndex = FindExtremePoints(samples, density);
    }

    /// <summary>The caller's own list.</summary>
    public List<float>? SampleSet { get; }

    public int SampleSetSize { get; }

    public float Min { get; }

    public float Max { get; }

    /// <summary>Of the last sample that is the smallest.</summary>
    public int MinIndex { get; }

    public int MaxIndex { get; }

    public float MaximumDiff => Max - Min;

    public float Average { get; }

    public float Variance { get; }

    public float TotalIncrease { get; }

    /// <summary>From one sample to the next.</summary>
    public float AverageIncrease { get; }

    public uint ExtremePointNum => (uint)(ExtremePointIndex?.Count ?? 0);

    /// <summary>Peaks and troughs, by their place among the samples that differ from the one before.</summary>
    public List<(int Index, SpecificSymbol Kind)>? ExtremePointIndex { get; }

    /// <summary>Two turns that follow each other more closely cancel out.</summary>
    public uint DENSITY_ELIMINATE { get; }

    public string ToStr => string.Create(
        CultureInfo.InvariantCulture,
        $"数据量:  {SampleSetSize}    最小值: {Min}  索引:  {MinIndex}    最大值:  {Max}  索引:  {MaxIndex}    最值差:  {MaximumDiff}    均值:  {Average}    方差:  {Variance}    增长值:  {TotalIncrease}    平均增长值:  {AverageIncrease}    极值点个数:  {ExtremePointNum}");

    public static StatisticsData Calculate(List<float>? sampleSet, uint DENSITY_ELIMINATE = 10) => sampleSet.IsNullOrEmpty() ? default : new StatisticsData(sampleSet, DENSITY_ELIMINATE);

    private static (float Min, float Max, int MinIndex, int MaxIndex) GetMinMax(List<float> samples)
    {
        (float min, float max, int minIndex, int maxIndex) = (samples[0], samples[0], 0, 0);
        for (int i = 0; i < samples.Count; i++)
        {
            float sample = samples[i];
            min = MathF.Min(min, sample);
            max = MathF.Max(max, sample);
            if (sample <= min)
            {
                minIndex = i;
            }
            else if (sample >= max)
            {
                maxIndex = i;
            }
        }

        return (min, max, minIndex, maxIndex);
    }

    private static List<(int, SpecificSymbol)> FindExtremePoints(List<float> samples, uint density)
    {
        List<float> moves = [samples[0]];
        foreach (float sample in samples)
        {
            if ((sample - moves[^1]).IsO(Jitter) != 0)
            {
                moves.Add(sample);
            }
        }

        List<(int Index, SpecificSymbol)> found = [];
        for (int i = 1; i < moves.Count - 1; i++)
        {
            float rise = moves[i] - moves[i - 1];
            if (rise * (moves[i] - moves[i + 1]) <= 0)
            {
                continue;
            }

            if (found.Count > 0 && i - found[^1].Index < density)
            {
                found.RemoveAt(found.Count - 1);
            }
            else if (i < moves.Count - (long)density)
            {
                found.Add((i, rise > 0 ? SpecificSymbol.Maximum : SpecificSymbol.Minimum));
            }
        }

        return found;
    }
}
