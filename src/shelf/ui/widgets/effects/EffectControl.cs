using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Plays all particles and animations below it as one effect: a delay, a run, a fading tail.</summary>
public sealed class EffectControl : Component
{
    private PlayState state;

    // Seconds since Play, at the speed of the effect.
    private float timer;
    private List<ParticleEmitter>? particleSystems;
    private List<Animator>? animators;
    private float playbackSpeed = 1;

    /// <summary>The effect sends out nothing new any more. Each listener hears it once.</summary>
    public event Action? FadeoutEvent;

    /// <summary>The tail is over. Each listener hears it once.</summary>
    public event Action? FinishEvent;

    public enum PlayState
    {
        Stopping = 0,
        Pending = 1,
        Playing = 2,
        Pausing = 3,
        Fadeouting = 4,
    }

    /// <summary>Plays until it is stopped.</summary>
    public bool looping { get; set; }

    /// <summary>Seconds.</summary>
    public float delay { get; set; }

    /// <summary>Seconds, the delay included.</summary>
    public float duration { get; set; } = 5;

    /// <summary>Seconds after the run.</summary>
    public float fadeout { get; set; } = 1;

    /// <summary>For the owner: nobody needs the object once the effect is over.</summary>
    public bool ReleaseAfterFinish { get; set; }

    public bool IsLooping => looping;

    public bool IsPaused => state == PlayState.Pausing;

    public bool IsStopped => state == PlayState.Stopping;

    public float Duration => duration;

    public float Fadeout => fadeout;

    public IReadOnlyList<ParticleEmitter> ParticleSystems => particleSystems ??= Find<ParticleEmitter>();

    public IReadOnlyList<Animator> Animators => animators ??= Find<Animator>();

    public float PlaybackSpeed
    {
        get => playbackSpeed;
        set
        {
            playbackSpeed = value;
            SetSpeed(value);
        }
    }

    /// <summary>The time runs on from where it was: call <see cref="Reset"/> first for a run from the beginning.</summary>
    public void Play()
    {
        if (state == PlayState.Playing)
        {
            Stop();
        }

        state = PlayState.Pending;
    }

    public void Stop()
    {
        if (state == PlayState.Stopping)
        {
            return;
        }

        state = PlayState.Fadeouting;
        foreach (ParticleEmitter emitter in ParticleSystems)
        {
            emitter.Stop(withChildren: false);
        }

        foreach (Animator animator in Animators)
        {
            animator.SceneObject.SetActive(false);
        }

        Tell(ref FadeoutEvent);
    }

    public void Pause()
    {
        if (state == PlayState.Playing)
        {
            state = PlayState.Pausing;
            foreach (ParticleEmitter emitter in ParticleSystems)
            {
                emitter.Enabled = false;
            }

            SetSpeed(0);
        }
    }

    public void Resume()
    {
        if (state == PlayState.Pausing)
        {
            state = PlayState.Playing;
            foreach (ParticleEmitter emitter in ParticleSystems)
            {
                emitter.Enabled = true;
            }

            SetSpeed(playbackSpeed);
        }
    }

    /// <summary>Back to the beginning, without touching what plays.</summary>
    public void Reset()
    {
        state = PlayState.Stopping;
        timer = 0;
    }

    /// <summary>Tells the end now; the listeners stay.</summary>
    public void ForceCallFinishEvent() => FinishEvent?.Invoke();

    public void ClearFinishEvent()
    {
        FinishEvent = null;
        ReleaseAfterFinish = false;
    }

    protected override void OnLateFrame()
    {
        if (state is PlayState.Stopping or PlayState.Pausing)
        {
            return;
        }

        timer += Clock.DeltaTime * playbackSpeed;
        if (state == PlayState.Pending)
        {
            if (timer < delay)
            {
                return;
            }

            Start();
        }

        if (!looping && state == PlayState.Playing)
        {
            if (timer < duration)
            {
                return;
            }

            Stop();
        }

        if (state == PlayState.Fadeouting && timer >= duration + fadeout)
        {
            state = PlayState.Stopping;
            if (FinishEvent is not null)
            {
                Tell(ref FinishEvent);
                ReleaseAfterFinish = false;
            }
        }
    }

    private static void Tell(ref Action? listeners)
    {
        Action? told = listeners;
        told?.Invoke();

        // Who subscribed meanwhile waits for the next time.
        listeners = (Action?)Delegate.RemoveAll(listeners, told);
    }

    private void Start()
    {
        foreach (ParticleEmitter emitter in ParticleSystems)
        {
            emitter.Play(withChildren: false);
        }

        foreach (Animator animator in Animators)
        {
            animator.SceneObject.SetActive(true);
            animator.Play();
        }

        state = PlayState.Playing;
    }

    private void SetSpeed(float speed)
    {
        foreach (Animator animator in Animators)
        {
            animator.Speed = speed;
        }
    }

    private List<T> Find<T>()
        where T : class
    {
        List<T> found = [];
        SceneObject.GetComponentsInChildren(found, includeInactive: true);
        return found;
    }
}
