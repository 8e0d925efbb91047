namespace Tovan.Engine.Sound;

/// <summary>What a sound event is made of, as its content file tells it.</summary>
public sealed class SoundDescription
{
    internal SoundDescription(string path) => Path = path;

    public string Path { get; }

    /// <summary>How long one playing lasts; infinite for loops.</summary>
    public double Seconds { get; internal init; } = 0.1;

    public bool IsEndless => double.IsPositiveInfinity(Seconds);

    public ReadOnlySpan<SoundParameter> Parameters => ParameterList;

    public SoundBus Bus { get; internal init; } = SoundBus.Master;

    /// <summary>A flat event sounds the same wherever it is played.</summary>
    public bool IsFlat { get; internal init; }

    public float FadeOutSeconds { get; internal init; }

    /// <summary>False for an event that only keeps its time, such as a spoken line without a recording.</summary>
    public bool IsAudible => Layers.Length > 0 || Engine is not null;

    internal SoundParameter[] ParameterList { get; init; } = [];

    public SoundLayer[] Layers { get; init; } = [];

    internal SoundCue[] Cues { get; init; } = [];

    internal EngineLayout? Engine { get; init; }

    internal float Volume { get; init; } = 1;

    /// <summary>Metres up to which it is at its full volume.</summary>
    internal float NearDistance { get; init; } = 6;

    /// <summary>Metres from which on nobody hears it.</summary>
    internal float FarDistance { get; init; } = 200;

    /// <summary>A handle for quick setting; one that does not exist when the event has no such parameter.</summary>
    public SoundParameter FindParameter(string name) => IndexOf(name) is >= 0 and int index ? ParameterList[index] : default;

    /// <summary>Where the words of a spoken line stand among the game's texts; "{0}" is the line's number.</summary>
    internal string? TextTerm { get; init; }

    /// <summary>How long a calm speaker needs.</summary>
    internal static double SpeakingSeconds(string text) => 0.8 + (text.Length * 0.065);

    /// <summary>The silent event of a path that only its family describes.</summary>
    internal SoundDescription For(string path)
    {
        string number = path[Path.Length..].TrimStart('0');
        string? text = TextTerm is null ? null : Localisation.Translate(TextTerm.Replace("{0}", number, StringComparison.Ordinal));
        return new SoundDescription(path) { Seconds = string.IsNullOrEmpty(text) ? Seconds : SpeakingSeconds(text), Bus = Bus, IsFlat = IsFlat };
    }

    /// <summary>All that is kept for good; music is made when it is played.</summary>
    internal void MakeWaves()
    {
        _ = Engine?.FarCycles;
        foreach (SoundLayer layer in Layers)
        {
            if (!layer.Wave.IsStereo)
            {
                layer.Wave.Make();
            }
        }
    }

    internal int IndexOf(string name)
    {
        for (int i = 0; i < ParameterList.Length; i++)
        {
            if (ParameterList[i].Name == name)
            {
                return i;
            }
        }

        return -1;
    }
}
