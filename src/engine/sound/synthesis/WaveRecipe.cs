namespace Tovan.Engine.Sound;

/// <summary>How a wave is made, known to the content files by its name.</summary>
internal sealed record WaveRecipe(Func<WaveSettings, double> Seconds, Func<WaveSettings, int, float[]> Make, int Variants = 1, bool IsStereo = false)
{
    private static readonly Dictionary<string, WaveRecipe> s_all = new()
    {
        ["surface"] = Loop(static s => Loops.Surface(s.Text("ground"))),
        ["wind"] = Loop(static _ => Loops.Wind()),
        ["nitro"] = Loop(static _ => Loops.Nitro()),
        ["scrape"] = Loop(static _ => Loops.Scrape()),
        ["squeal"] = Loop(static _ => Loops.Squeal()),
        ["light-hit"] = Strike(0.35, Strikes.Light),
        ["heavy-hit"] = Strike(1.3, Strikes.Heavy),
        ["metal-hit"] = Strike(1.4, Strikes.Metal),
        ["wood-hit"] = Strike(0.5, Strikes.Wood),
        ["suspension"] = Strike(0.4, Strikes.Suspension),
        ["backfire"] = Strike(0.5, Strikes.Backfire),
        ["glass"] = new(static _ => 1.2, static (s, variant) => Strikes.Glass(variant, (int)s.Number("shards", 90)), 4),
        ["blow-off"] = new(static _ => 0.55, static (_, _) => Strikes.BlowOff()),
        ["starter"] = new(static _ => 1.1, static (_, _) => Strikes.Starter()),
        ["notes"] = new(Strikes.NotesSeconds, static (s, _) => Strikes.Notes(s)),
        ["whoosh"] = new(static s => s.Number("seconds", 0.22f), static (s, _) => Strikes.Whoosh(s)),
        ["calm-music"] = new(static _ => Score.LoopSeconds, static (s, _) => CalmMusic.Write((int)s.Number("seed", 1), s.Number("shift", 0)), IsStereo: true),
        ["tense-music"] = new(static _ => Score.LoopSeconds, static (s, _) => TenseMusic.Write((int)s.Number("seed", 1), s.Number("shift", 0)), IsStereo: true),
        ["victory-music"] = new(static _ => VictoryMusic.Seconds, static (_, _) => VictoryMusic.Write(), IsStereo: true),
    };

    public static WaveRecipe Find(string name) => s_all.GetValueOrDefault(name) ?? throw new FormatException($"there is no wave '{name}'.");

    private static WaveRecipe Loop(Func<WaveSettings, float[]> make) => new(static _ => (double)Loops.Length / Wave.Rate, (settings, _) => make(settings));

    private static WaveRecipe Strike(double seconds, Func<int, float[]> make) => new(_ => seconds, (_, variant) => make(variant), 4);
}
