using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Gives each wandering thing its way, the same one for every player.</summary>
public static class NeutralWayPointsGet
{
    /// <summary>By the file's location.</summary>
    private static readonly Dictionary<string, NeutralWayPoints> NeutralWayPointsDict = [];

    /// <summary>None without ways, or where the file is missing.</summary>
    /// <param name="id">The thing's number; its way follows from that alone.</param>
    public static NeutralWayPoints? GetNeutralWayPoints(int id)
    {
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.NeutralWayPointConfig?.Files is not { Count: > 0 } files)
        {
            return null;
        }

        // Two equal draws give the end of the range, where there is no file.
        string file = files[Math.Min(new FSeed(id).FRandBetween(0, files.Count), files.Count - 1)];
        if (!NeutralWayPointsDict.TryGetValue(file, out NeutralWayPoints? way)
            && Kernel.Inst.Assets?.LoadRawFileText(file) is { } text
            && (way = Json.Read<NeutralWayPoints>(text)) is not null)
        {
            NeutralWayPointsDict[file] = way;
        }

        return way;
    }
}
