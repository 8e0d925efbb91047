namespace Tovan.Engine.Motion;

/// <summary>Tweens one after the other or at set times, with one end.</summary>
public sealed class Sequence : Tween
{
    private readonly List<(float At, Tween Tween)> _tweens = [];
    private readonly List<(float At, Action Call)> _calls = [];

    /// <param name="target">The sequence is dropped when this is destroyed, and killed by it.</param>
    public Sequence(object? target = null)
        : base(0, target)
    {
    }

    /// <summary>Begins when all that was added so far is over.</summary>
    public Sequence Append(Tween tween) => Insert(Seconds, tween);

    /// <summary>Begins at a time of the sequence, beside what runs then.</summary>
    public Sequence Insert(float atSeconds, Tween tween)
    {
        tween.IsInSequence = true;
        _tweens.Add((atSeconds, tween));
        Seconds = Math.Max(Seconds, atSeconds + tween.Length);
        return this;
    }

    /// <summary>A pause at the end so far.</summary>
    public Sequence AppendWait(float seconds)
    {
        Seconds += seconds;
        return this;
    }

    /// <summary>A call when all that was added so far is over.</summary>
    public Sequence AppendCall(Action call)
    {
        _calls.Add((Seconds, call));
        return this;
    }

    private protected override void Step(float before, float now, float way)
    {
        foreach ((float at, Tween tween) in _tweens)
        {
            if (now >= at)
            {
                // Past its end by a little, so that rounding never leaves a tween just short of it.
                tween.Advance(now >= Seconds ? float.MaxValue : now - Math.Max(before, at));
            }
        }

        while (_calls.Count > 0 && _calls[0].At <= now)
        {
            Action call = _calls[0].Call;
            _calls.RemoveAt(0);
            call();
        }
    }

    private protected override void OnClosed()
    {
        foreach ((_, Tween tween) in _tweens)
        {
            tween.Kill();
        }
    }
}
