namespace Tovan.Engine.Sound;

/// <summary>How an engine is built, as far as one hears it.</summary>
internal sealed class EngineLayout
{
    private static readonly Dictionary<string, EngineLayout> s_all = new()
    {
        ["four"] = new()
        {
            Firing = [0, 0.25f, 0.5f, 0.75f],
            SecondBank = [false, false, false, false],
            Strength = [1, 0.93f, 1.05f, 0.97f],
            PipeMetres = (1.35f, 1.35f),
            BodyHz = 170,
            BarkHz = 620,
            AirHz = 1900,
            Level = 0.42f,
            FarLevel = 1.15f,
        },

        // The crooked order of its banks gives the eight its burble.
        ["eight"] = new()
        {
            Firing = [0, 0.125f, 0.25f, 0.375f, 0.5f, 0.625f, 0.75f, 0.875f],
            SecondBank = [false, true, true, false, true, false, false, true],
            Strength = [1, 0.95f, 1.04f, 0.92f, 1.02f, 0.97f, 1.05f, 0.94f],
            PipeMetres = (1.55f, 1.8f),
            BodyHz = 115,
            BarkHz = 430,
            AirHz = 1500,
            Level = 0.31f,
            FarLevel = 1.55f,
        },
    };

    private readonly Lazy<float[][]> _farCycles;

    private EngineLayout() => _farCycles = new(() => [.. FarEngine.BakedRpm.Select(rpm => NearEngine.BakeCycle(this, rpm))]);

    /// <summary>When each cylinder fires, as a share of the two turns of a cycle.</summary>
    public required float[] Firing { get; init; }

    public required bool[] SecondBank { get; init; }

    /// <summary>No two cylinders are equal.</summary>
    public required float[] Strength { get; init; }

    public required (float First, float Second) PipeMetres { get; init; }

    public required float BodyHz { get; init; }

    public required float BarkHz { get; init; }

    public required float AirHz { get; init; }

    public required float Level { get; init; }

    /// <summary>Brings the far form up to the loudness of the near one.</summary>
    public required float FarLevel { get; init; }

    /// <summary>One recorded cycle for each of the <see cref="FarEngine.BakedRpm"/>.</summary>
    public float[][] FarCycles => _farCycles.Value;

    public static EngineLayout Find(string name) => s_all.GetValueOrDefault(name) ?? throw new FormatException($"there is no engine '{name}'.");
}
