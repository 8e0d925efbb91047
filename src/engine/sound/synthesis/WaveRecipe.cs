namespace Tovan.Engine.Sound;

/// <summary>How a wave is made, known to the content files by its name.</summary>
/// <param name="Variants">How many of them differ a little, so that no sound comes twice in a row.</param>
/// <param name="IsMellow">Nothing in it is higher than 10 kHz: every second sample is enough, and takes half the memory.</param>
public sealed record WaveRecipe(Func<WaveSettings, double> Seconds, Func<WaveSettings, int, float[]> Make, int Variants = 1, bool IsStereo = false, bool IsMellow = false)
{
    private static readonly Dictionary<string, WaveRecipe> s_all = [];

    /// <summary>Makes a kind of wave known to the content files.</summary>
    public static void Register(string name, WaveRecipe recipe) => s_all[name] = recipe;

    internal static WaveRecipe Find(string name) => s_all.GetValueOrDefault(name) ?? throw new FormatException($"there is no wave '{name}'.");
}
