using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How wildly points are shown. All lists rise.</summary>
public sealed class GameFreeRoamPanelConfig : DataAsset
{
    // A run's points from which the display shakes, and at which it shakes most; canvas units.
    public uint minScore;
    public uint maxScore;
    public float minShakePower;
    public float maxShakePower;
    public float shakeSpeed;

    // What each flame asks for its five levels.
    public List<uint> FlameInfo_BaseScore = [];
    public List<float> FlameInfo_MulScore = [];
    public List<uint> FlameInfo_TotalScore = [];

    /// <summary>0 where the value reaches none.</summary>
    public static int LevelOf<T>(List<T> thresholds, T value) where T : IComparable<T>
    {
        int level = thresholds.Count;
        while (level > 0 && thresholds[level - 1].CompareTo(value) > 0)
        {
            level--;
        }

        return level;
    }

    /// <summary>0 to 1 between the least and the wildest; less than 0 below.</summary>
    public float ShakeOf(uint score) => score < minScore ? -1 : maxScore <= minScore ? 0 : Math.Min(1, (score - minScore) / (float)(maxScore - minScore));
}
