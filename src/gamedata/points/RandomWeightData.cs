using System.Globalization;
using Tovan.Core.Utils;

namespace Tovan.Vantorra.Config;

/// <summary>One choice and its weight among others.</summary>
public sealed class RandomWeightData
{
    public int Data;
    public int Weight;

    /// <summary>From texts like "3:1001".</summary>
    /// <exception cref="FormatException">A text is not two whole numbers around a colon.</exception>
    public static RandomWeightData[] ConvertFromStringArray(string[] rawData) => Array.ConvertAll(rawData, static text =>
        text.Split(':') is [var data, var weight, ..]
        && int.TryParse(data, CultureInfo.InvariantCulture, out int number)
        && int.TryParse(weight, CultureInfo.InvariantCulture, out int share)
            ? new RandomWeightData { Data = number, Weight = share }
            : throw new FormatException($"\"{text}\" must be two whole numbers with a colon between them"));

    /// <summary>The same seed chooses the same on every machine. It takes one draw even when there is nothing to choose.</summary>
    public static int FRandomWeightData(FSeed random, RandomWeightData[] datas)
    {
        int sum = 0;
        foreach (RandomWeightData choice in datas)
        {
            sum += choice.Weight;
        }

        int drawn = random.FRandBetween(0, sum);
        int bound = 0;
        foreach (RandomWeightData choice in datas)
        {
            bound += choice.Weight;
            if (drawn < bound)
            {
                return choice.Data;
            }
        }

        return datas.Length > 0 ? datas[^1].Data : 0;
    }

    /// <summary>Takes one entry out of a list that is not empty.</summary>
    public static int FRandomListNoRepeat(FSeed random, List<int> datas)
    {
        int index = random.FRandBetween(0, datas.Count - 1);
        int data = datas[index];
        datas.RemoveAt(index);
        return data;
    }
}
