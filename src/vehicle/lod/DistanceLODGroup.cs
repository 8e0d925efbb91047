using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The levels of an object as authors see them. The game itself uses what is made of it, <see cref="DistanceLODGroupRuntime"/>.</summary>
public sealed class DistanceLODGroup : Component
{
    public const int CheckIntervalLength = 5;

    /// <summary>Seconds between two looks at a group, by its level.</summary>
    public static readonly float[] CheckIntervalS = [0.33f, 0.1f, 0.5f, 1, 2];

    public LODFadeMode fadeMode;
    public LOD[] lods = [.. Enumerable.Range(1, 3).Select(static i => new LOD(1000f / 3 * i, []))];
    public float maxDistance = 1000;
    public MaxLODWithBias maxLODWithBias;

    [Transient]
    public int CurrentLodLevel { get; set; }

    public int LodCount => lods.Length;

    public bool IsCulled => CurrentLodLevel >= LodCount;

    public static float GetLodCheckInterval(int lodLevel) =>
        lodLevel < CheckIntervalLength ? CheckIntervalS[Math.Max(0, lodLevel)] : CheckIntervalS[^1] + (lodLevel - CheckIntervalLength + 1);

    protected override void OnStarted()
    {
        const string misplaced = "这个物件不应该在运行时持有这个组件, 这个只工作在美术编辑工程 ";
        Log.Error($"{misplaced}name={Name}", this);
        if (Transform.Parent is { } parent)
        {
            Log.Error($"{misplaced}parent name={parent.Name}", this);
        }
    }
}
