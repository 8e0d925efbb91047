using System.Numerics;

namespace Tovan.Engine.Sound;

/// <summary>Plays sound events by their paths.</summary>
public static class Sounds
{
    private static readonly List<SoundEvent> s_playing = [];
    private static MovingPoint s_ear;

    // Waves of music are forgotten when nobody holds them.
    private static Task<float[][][]>? s_prepared;

    static Sounds()
    {
        FrameLoop.AddHook(FramePhase.FrameBegin, Advance);
        FrameLoop.AddHook(FramePhase.AfterLate, Move, 1000);
        FrameLoop.Resetting += Reset;
    }

    /// <summary>Who hears; none means the main camera.</summary>
    public static Transform? Listener { get; set; }

    /// <summary>Where sounds are mixed; null while nobody listens.</summary>
    internal static Mixer? Mixer { get; private set; }

    /// <summary>What the event is. An unknown path gives a short silent event, and one line in the log.</summary>
    public static SoundDescription Describe(string path) => SoundCatalogue.Find(path);

    /// <summary>Computes music in the background, so that it begins with its first note, and keeps it until the next call. A minute takes up to 23 MB and a second of work.</summary>
    public static void Prepare(params string[] paths)
    {
        if (Mixer is null)
        {
            return;
        }

        Wave[] waves = [.. paths.SelectMany(static path => Describe(path).Layers).Select(static layer => layer.Wave)];
        s_prepared = Task.Run(() => Array.ConvertAll(waves, static wave => wave.Make()));
    }

    /// <summary>An event that is ready to start.</summary>
    public static SoundEvent Create(string path) => new(Describe(path));

    /// <summary>Plays it once, without a place. An endless event would never be stopped, so it is refused.</summary>
    public static void Play(string? path, float volume = 1) => PlayAt(path, default, volume);

    /// <summary>Plays it once at a point. Events of the interface sound the same everywhere.</summary>
    public static void PlayAt(string? path, Vector3 position, float volume = 1, Vector3 velocity = default)
    {
        if (Prepare(path, volume) is { } sound)
        {
            sound.Place(position, velocity);
            sound.Start();
            sound.Release();
        }
    }

    /// <summary>Plays it once, moving with the node.</summary>
    public static void PlayAttached(string? path, Transform node, float volume = 1)
    {
        if (Prepare(path, volume) is { } sound)
        {
            sound.Follow(node);
            sound.Start();
            sound.Release();
        }
    }

    internal static void Enlist(SoundEvent sound)
    {
        if (!sound.IsListed)
        {
            sound.IsListed = true;
            s_playing.Add(sound);
        }
    }

    /// <summary>From now on sounds are mixed, or no longer with null.</summary>
    internal static void HearWith(Mixer? mixer)
    {
        Mixer = mixer;
        foreach (SoundEvent sound in s_playing)
        {
            sound.LoseVoice();
            if (sound.State != SoundState.Stopped)
            {
                sound.BeginVoice();
            }
        }
    }

    private static SoundEvent? Prepare(string? path, float volume)
    {
        if (string.IsNullOrEmpty(path))
        {
            return null;
        }

        SoundEvent sound = Create(path);
        if (sound.Description.IsEndless)
        {
            Log.Error($"The sound '{path}' has no end and cannot be played as a single sound.");
            return null;
        }

        sound.Volume = volume;
        return sound;
    }

    private static void Advance()
    {
        int kept = 0;
        int count = s_playing.Count;
        for (int i = 0; i < count; i++)
        {
            SoundEvent sound = s_playing[i];
            if (sound.Advance(Clock.UnscaledDeltaTime))
            {
                s_playing[kept++] = sound;
            }
            else
            {
                sound.IsListed = false;
            }
        }

        // Callbacks may have started others meanwhile: they stand behind the old ones.
        s_playing.RemoveRange(kept, count - kept);
    }

    /// <summary>Cars, camera and all stand where this frame shows them.</summary>
    private static void Move()
    {
        if (Mixer is not { } mixer)
        {
            MoveSounds();
            return;
        }

        lock (mixer.Moving)
        {
            MoveSounds();
            MoveEar(mixer);
        }
    }

    private static void MoveSounds()
    {
        foreach (SoundEvent sound in s_playing)
        {
            sound.Move(Clock.UnscaledDeltaTime);
        }
    }

    private static void MoveEar(Mixer mixer)
    {
        Transform? ear = Listener;
        if (!ear)
        {
            ear = Viewpoint.Current;
            if (!ear)
            {
                return;
            }
        }

        s_ear.MoveTo(ear.Position, Clock.UnscaledDeltaTime);
        mixer.MoveEar(s_ear, Vector3.Transform(Vector3.UnitX, ear.Rotation));
    }

    private static void Reset()
    {
        foreach (SoundEvent sound in s_playing)
        {
            sound.IsListed = false;
            sound.Drop();
        }

        s_playing.Clear();
        s_prepared = null;
        Listener = null;
        SoundBus.Reset();
        SoundCatalogue.Reset();
    }
}
