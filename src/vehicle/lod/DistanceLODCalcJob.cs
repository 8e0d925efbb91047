using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Which level a thing gets at a distance.</summary>
internal readonly struct DistanceLODCalcJob(int lodBias, float lodScale, Vector3 camPosition)
{
    /// <summary>Levels that a group can choose by their distance.</summary>
    public const int MaxLevels = 8;

    /// <returns>As many as there are levels when the thing is too far away to be seen.</returns>
    public int Execute(in Entry entry)
    {
        int count = entry.LodCount;
        if (count < 1)
        {
            return 0;
        }

        float distance = Vector3.Distance(camPosition, entry.Position) / lodScale;
        int level = 0;
        while (level < count && (level >= MaxLevels || !(distance < entry.Thresholds[level])))
        {
            level++;
        }

        if (level >= count - 1)
        {
            return level;
        }

        int bias = level == 0 && entry.MaxLODBias != count - 1 ? Math.Min(lodBias, entry.MaxLODBias) : lodBias;
        return Math.Clamp(level + bias, 0, count - 2);
    }

    [System.Runtime.CompilerServices.InlineArray(MaxLevels)]
    public struct Distances
    {
        private float _first;
    }

    public struct Entry
    {
        public Vector3 Position;
        public Distances Thresholds;
        public int LodCount;
        public int MaxLODBias;
    }
}
