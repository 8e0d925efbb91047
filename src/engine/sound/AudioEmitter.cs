namespace Tovan.Engine.Sound;

/// <summary>Plays one sound event at its node.</summary>
public sealed class AudioEmitter : Component
{
    private readonly List<(string Name, float Value)> _parameters = [];
    private SoundEvent? _instance;
    private float _volume = 1;

    /// <summary>Path of the event. A new one counts from the next <see cref="Play"/> on.</summary>
    public string? Event { get; set; }

    public EmitterMoment PlayOn { get; set; }

    public EmitterMoment StopOn { get; set; }

    /// <summary>Stopping lets the event fade out instead of cutting it off.</summary>
    public bool AllowFadeOut { get; set; } = true;

    public float Volume
    {
        get => _volume;
        set
        {
            _volume = value;
            if (_instance is not null)
            {
                _instance.Volume = value;
            }
        }
    }

    /// <summary>What the event is and which parameters it has; null without an event.</summary>
    public SoundDescription? Description => Event is null ? null : Sounds.Describe(Event);

    public SoundState State => _instance?.State ?? SoundState.Stopped;

    /// <summary>True from the call of <see cref="Play"/> until silence, so also while it fades out.</summary>
    public bool IsPlaying => State != SoundState.Stopped;

    /// <summary>Starts the event from its beginning. One that is fading out comes back.</summary>
    public void Play()
    {
        if (Event is null)
        {
            return;
        }

        if (_instance is null || !_instance.IsValid || _instance.Path != Event)
        {
            Release();
            _instance = Sounds.Create(Event);
            _instance.Follow(Transform);
        }

        _instance.Volume = _volume;
        foreach ((string name, float value) in _parameters)
        {
            _instance.SetParameter(name, value);
        }

        _instance.Start();
    }

    public void Stop() => _instance?.Stop(fadeOut: AllowFadeOut);

    /// <summary>Sets it on the running event and keeps it for the next one.</summary>
    public void SetParameter(string name, float value)
    {
        Remember(name, value);
        _instance?.SetParameter(name, value);
    }

    /// <summary>A handle that was not found changes nothing.</summary>
    public void SetParameter(SoundParameter parameter, float value)
    {
        if (parameter.Exists)
        {
            SetParameter(parameter.Name, value);
        }
    }

    protected override void OnStarted() => At(EmitterMoment.Started);

    protected override void OnEnabled() => At(EmitterMoment.Enabled);

    protected override void OnDisabled() => At(EmitterMoment.Disabled);

    protected override void OnDestroyed()
    {
        At(EmitterMoment.Destroyed);
        Release();
    }

    private void At(EmitterMoment moment)
    {
        if (StopOn == moment)
        {
            Stop();
        }

        if (PlayOn == moment)
        {
            Play();
        }
    }

    private void Release()
    {
        _instance?.Stop(fadeOut: AllowFadeOut);
        _instance?.Release();
        _instance = null;
    }

    private void Remember(string name, float value)
    {
        for (int i = 0; i < _parameters.Count; i++)
        {
            if (_parameters[i].Name == name)
            {
                _parameters[i] = (name, value);
                return;
            }
        }

        _parameters.Add((name, value));
    }
}
