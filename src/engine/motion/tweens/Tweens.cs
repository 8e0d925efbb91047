namespace Tovan.Engine.Motion;

/// <summary>All tweens that run.</summary>
internal static class Tweens
{
    private static readonly List<Tween> s_running = [];

    public static void Add(Tween tween)
    {
        MotionLoop.Install();
        s_running.Add(tween);
    }

    public static int Kill(object targetOrTag)
    {
        int killed = 0;
        for (int i = 0; i < s_running.Count; i++)
        {
            Tween tween = s_running[i];
            if (tween.IsPlaying && (Equals(tween.Target, targetOrTag) || Equals(tween.Tag, targetOrTag)))
            {
                tween.Kill();
                killed++;
            }
        }

        return killed;
    }

    public static void Run()
    {
        // Those that steps and end callbacks start wait for the next frame.
        int count = s_running.Count;
        for (int i = 0; i < count; i++)
        {
            Tween tween = s_running[i];
            if (tween.IsPlaying && !tween.IsInSequence)
            {
                Advance(tween);
            }
        }

        s_running.RemoveAll(static t => !t.IsPlaying);
    }

    /// <summary>A tween whose step fails is over, or it would fail in every frame and whoever awaits it would wait for ever.</summary>
    private static void Advance(Tween tween)
    {
        try
        {
            tween.Advance(tween.IsUnscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime);
        }
        catch (Exception error)
        {
            Log.Exception(error, tween.Target as EngineObject);
            tween.Kill();
        }
    }

    public static void Clear() => s_running.Clear();
}
