using System.Numerics;

namespace Tovan.Engine.Sound;

/// <summary>A sound event inside the mix. The main thread writes where things should be, the mixing thread glides there.</summary>
public sealed class Voice
{
    /// <summary>The shortest fade that leaves no click.</summary>
    public const float ClickFreeSeconds = 0.02f;

    private readonly float[] _parameters;
    private readonly int _rpm;
    private readonly int _load;
    private LayerPlayer[] _layers = [];
    private EngineVoice? _engine;
    private volatile float _fadeSeconds;
    private float _fade = 1;

    public Voice(SoundDescription description, ReadOnlySpan<float> parameters)
    {
        Description = description;
        _parameters = parameters.ToArray();
        _rpm = description.IndexOf("RPM");
        _load = description.IndexOf("Load");
        IsStereo = description.Layers.Length > 0 && description.Layers[0].Wave.IsStereo;
    }

    public SoundDescription Description { get; }

    public bool IsStereo { get; }

    public bool HasEngine => Description.Engine is not null;

    /// <summary>Written inside <see cref="Mixer.Moving"/>, once it is heard.</summary>
    public MovingPoint Place { get; set; }

    /// <summary>Where this block hears it.</summary>
    public MovingPoint PlaceNow { get; set; }

    public float Volume { get; set; } = 1;

    public bool IsPaused { get; set; }

    /// <summary>Nothing more will come.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Only the nearest engines are worth their full sound.</summary>
    public bool IsNear { get; set; }

    /// <summary>Metres to the ear in the last block.</summary>
    public float Distance { get; set; }

    /// <summary>What the mix last gave to the left and right; negative before the first block.</summary>
    public Vector2 Heard { get; set; } = new(-1);

    /// <summary>The air's dulling of what is far away.</summary>
    public Biquad Air;

    /// <summary>Where that dulling begins; 0 before the first block.</summary>
    public float AirHz { get; set; }

    public void SetParameter(int index, float value) => _parameters[index] = value;

    /// <summary>Fades it out over this time.</summary>
    public void End(float seconds) => _fadeSeconds = seconds;

    /// <summary>Back from fading out.</summary>
    public void Return() => _fadeSeconds = 0;

    public bool CancelIfEnding() => IsDone = _fadeSeconds > 0;

    /// <summary>Makes the waves, which may take long the first time.</summary>
    public void Prepare(int seed)
    {
        _engine = Description.Engine is { } layout ? new EngineVoice(layout, seed) : null;
        _layers = [.. Description.Layers.Select((layer, i) => new LayerPlayer(layer, (seed * 16) + i))];
    }

    /// <summary>Nothing of it can be heard, and single sounds run on meanwhile.</summary>
    public bool CanSkip => Description.IsEndless;

    public void Render(Span<float> output, Span<float> scratch, float doppler)
    {
        output.Clear();
        _engine?.Render(output, scratch, _parameters[_rpm] * doppler, _parameters[_load], IsNear);
        bool isDone = _engine is null;
        foreach (LayerPlayer layer in _layers)
        {
            layer.Add(output, _parameters, doppler);
            isDone &= layer.IsDone;
        }

        IsDone |= isDone;
    }

    /// <summary>The share that fading and pausing leave of it at the end of this block.</summary>
    public float Fade()
    {
        float ending = _fadeSeconds;
        float goal = ending > 0 || IsPaused ? 0 : 1;
        float seconds = ending > 0 && !IsPaused ? ending : ClickFreeSeconds;
        float step = Mixer.BlockFrames / (seconds * Wave.Rate);
        _fade += Math.Clamp(goal - _fade, -step, step);
        IsDone |= ending > 0 && _fade <= 0;
        return _fade;
    }

    /// <summary>Silent until it goes on: its waves stand still.</summary>
    public bool IsResting => IsPaused && _fade <= 0 && _fadeSeconds <= 0;
}
