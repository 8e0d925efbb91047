namespace Tovan.PerformanceMoniter;

/// <summary>How long loads and instantiations took before, by location, in ticks of 100 ns.</summary>
public sealed class EstimatedTimetable
{
    public Dictionary<string, long> LoadAssetTimetable { get; set; } = [];

    public Dictionary<string, long> PrefabInstantiateTimetable { get; set; } = [];
}
