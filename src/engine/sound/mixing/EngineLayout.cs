namespace Tovan.Engine.Sound;

/// <summary>How an engine is built, as far as one hears it.</summary>
internal sealed class EngineLayout
{
    private static readonly Dictionary<string, EngineLayout> s_all = new()
    {
        // Two big cylinders that fire one after the other, and then none for a while.
        ["two"] = Make([0, 0.36f], "10", (1.1f, 1.1f), 150, 540, 1700, 0.56f, 1.15f),
        ["three"] = Make([0, 0.333f, 0.667f], "000", (1.25f, 1.25f), 185, 690, 2050, 0.46f, 1.15f),
        ["four"] = Make([0, 0.25f, 0.5f, 0.75f], "0000", (1.35f, 1.35f), 170, 620, 1900, 0.42f, 1.15f),

        // Cylinders that lie flat breathe through pipes of unequal length.
        ["flat four"] = Make([0, 0.25f, 0.5f, 0.75f], "0011", (1.1f, 2.05f), 140, 560, 1750, 0.42f, 1.25f),
        ["five"] = Make([0, 0.2f, 0.4f, 0.6f, 0.8f], "00000", (1.3f, 1.3f), 160, 780, 2200, 0.38f, 1.2f),
        ["six"] = Make([0, 0.1667f, 0.3333f, 0.5f, 0.6667f, 0.8333f], "000111", (1.5f, 1.5f), 130, 520, 1700, 0.35f, 1.3f),

        // The crooked order of its banks gives the eight its burble; a race car's banks take turns.
        ["eight"] = Make([0, 0.125f, 0.25f, 0.375f, 0.5f, 0.625f, 0.75f, 0.875f], "01101001", (1.55f, 1.8f), 115, 430, 1500, 0.31f, 1.55f),
        ["race eight"] = Make([0, 0.125f, 0.25f, 0.375f, 0.5f, 0.625f, 0.75f, 0.875f], "01010101", (0.85f, 0.85f), 190, 900, 2600, 0.31f, 1.55f),
        ["twelve"] = Make([.. Enumerable.Range(0, 12).Select(static i => i / 12f)], "010101010101", (0.95f, 1.0f), 165, 760, 2400, 0.35f, 1.7f),

        // No gas, no banging: the teeth and poles of an electric motor, high above its turns.
        ["motor"] = Make([.. Enumerable.Range(0, 16).Select(static i => i / 16f)], "0000000000000000", (0.3f, 0.3f), 420, 1500, 3100, 0.25f, 1.6f, unevenness: 0),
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

    /// <param name="size">1.2 is a fifth larger, and deeper.</param>
    public static EngineLayout Find(string name, float size = 1)
    {
        EngineLayout usual = Find(name);
        return size == 1 ? usual : new EngineLayout
        {
            Firing = usual.Firing,
            SecondBank = usual.SecondBank,
            Strength = usual.Strength,
            PipeMetres = (usual.PipeMetres.First * size, usual.PipeMetres.Second * size),
            BodyHz = usual.BodyHz / size,
            BarkHz = usual.BarkHz / size,
            AirHz = usual.AirHz / size,
            Level = usual.Level,
            FarLevel = usual.FarLevel,
        };
    }

    private static EngineLayout Find(string name) => s_all.GetValueOrDefault(name) ?? throw new FormatException($"there is no engine '{name}'.");

    /// <param name="banks">0 or 1 for each cylinder.</param>
    private static EngineLayout Make(
        float[] firing, string banks, (float First, float Second) pipes, float body, float bark, float air, float level, float farLevel, float unevenness = 1)
    {
        float[] differences = [0, -0.06f, 0.05f, -0.05f, 0.02f, -0.03f, 0.05f, -0.06f];
        return new EngineLayout
        {
            Firing = firing,
            SecondBank = [.. banks.Select(static b => b == '1')],
            Strength = [.. firing.Select((_, i) => 1 + (differences[i % differences.Length] * unevenness))],
            PipeMetres = pipes,
            BodyHz = body,
            BarkHz = bark,
            AirHz = air,
            Level = level,
            FarLevel = farLevel,
        };
    }
}
