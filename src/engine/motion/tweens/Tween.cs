using Tovan.Engine.Maths;

namespace Tovan.Engine.Motion;

/// <summary>A change that runs by itself over some seconds. It starts with the next motion phase and can be awaited.</summary>
/// <remarks>When its target is destroyed it is dropped without a word: no step, no end callback, and awaits go on.</remarks>
public abstract class Tween
{
    /// <summary>Seconds that summed frame times may lack: 50 frames of 0.02 s must end a tween of 1 s.</summary>
    private const float Tolerance = 1e-4f;

    private readonly GameTaskSource<bool> _end = new();
    private Ease _ease;
    private Curve? _curve;
    private float _delay;
    private float _elapsed;
    private bool _hasBegun;
    private Action? _onStep;
    private Action? _onEnd;

    private protected Tween(float seconds, object? target)
    {
        Seconds = Math.Max(0, seconds);
        Target = target;
        Tweens.Add(this);
    }

    /// <summary>How long it runs, without its delay.</summary>
    public float Seconds { get; private protected set; }

    public object? Target { get; private set; }

    public object? Tag { get; private set; }

    /// <summary>False once it has ended or was killed.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>Runs on while game time stands still.</summary>
    public bool IsUnscaled { get; private set; }

    /// <summary>Done when the tween ends, is killed or is dropped; true only when it came to its end.</summary>
    public GameTask<bool> End => _end.Task;

    internal float Length => _delay + Seconds;

    /// <summary>Moved by a sequence, no longer by the frame.</summary>
    internal bool IsInSequence { get; set; }

    private bool IsTargetGone => Target is EngineObject { IsDestroyed: true };

    /// <summary>A number from where it stands, read when the tween begins.</summary>
    public static Tween Number(Func<float> get, Action<float> set, float to, float seconds, object? target = null) =>
        new ValueTween<float>(get, set, to, seconds, MathEx.LerpUnclamped, target);

    public static Tween Number(float from, float to, float seconds, Action<float> set, object? target = null) =>
        Number(() => from, set, to, seconds, target);

    /// <summary>Whole numbers only: counters, scores.</summary>
    public static Tween Whole(Func<int> get, Action<int> set, int to, float seconds, object? target = null) =>
        new ValueTween<int>(get, set, to, seconds, static (from, end, part) => MathEx.RoundToInt(from + (((double)end - from) * part)), target);

    /// <summary>Stops every tween that has this target or tag, where it stands.</summary>
    public static int KillAll(object targetOrTag) => Tweens.Kill(targetOrTag);

    public GameTaskAwaiter<bool> GetAwaiter() => End.GetAwaiter();

    /// <summary>Without it the tween ends slowly (<see cref="Ease.QuadOut"/>).</summary>
    public Tween With(Ease ease)
    {
        _ease = ease;
        _curve = null;
        return this;
    }

    /// <summary>The share of the way at each share of the time; should lead from 0 to 1.</summary>
    public Tween With(Curve curve)
    {
        _curve = curve;
        return this;
    }

    /// <summary>Seconds to wait first.</summary>
    public Tween After(float seconds)
    {
        _delay = Math.Max(0, seconds);
        return this;
    }

    /// <summary>A name or object to kill it by.</summary>
    public Tween Tagged(object tag)
    {
        Tag = tag;
        return this;
    }

    public Tween Unscaled()
    {
        IsUnscaled = true;
        return this;
    }

    /// <summary>Called after each step, the last one included.</summary>
    public Tween OnStep(Action call)
    {
        _onStep += call;
        return this;
    }

    /// <summary>Called when it has come to its end; never after a kill.</summary>
    public Tween OnEnd(Action call)
    {
        _onEnd += call;
        return this;
    }

    /// <summary>Stops it where it stands. Awaits go on, the end callback stays out.</summary>
    public void Kill() => Close(reachedEnd: false);

    /// <summary>Moves on by some seconds; what is left beyond the end is lost.</summary>
    internal void Advance(float seconds)
    {
        if (!IsPlaying)
        {
            return;
        }

        if (IsTargetGone)
        {
            Kill();
            return;
        }

        float before = Math.Max(0, _elapsed - _delay);
        _elapsed += seconds;
        if (_elapsed < _delay - Tolerance)
        {
            return;
        }

        if (!_hasBegun)
        {
            _hasBegun = true;
            Begin();
        }

        bool isOver = _elapsed - _delay >= Seconds - Tolerance;
        float time = isOver ? Seconds : Math.Max(0, _elapsed - _delay);
        float part = isOver ? 1 : time / Seconds;
        Step(before, time, _curve is null ? Easing.Apply(_ease, part) : _curve.Evaluate(part));
        _onStep?.Invoke();
        if (isOver)
        {
            Close(reachedEnd: true);
        }
    }

    /// <summary>Reads where the target stands now.</summary>
    private protected virtual void Begin()
    {
    }

    /// <param name="before">Seconds of its run at the step before.</param>
    /// <param name="now">Seconds of its run now.</param>
    /// <param name="way">The share of the way by its ease; may lie beyond 0 and 1.</param>
    private protected abstract void Step(float before, float now, float way);

    private protected virtual void OnClosed()
    {
    }

    private void Close(bool reachedEnd)
    {
        if (!IsPlaying)
        {
            return;
        }

        IsPlaying = false;
        OnClosed();
        if (reachedEnd && _onEnd is not null)
        {
            Guard.Run(_onEnd);
        }

        _end.SetResult(reachedEnd);
    }
}
