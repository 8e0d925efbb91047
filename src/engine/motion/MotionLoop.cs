/*
 * Keeps the running animators and timelines in two lists and advances them from a single hook in
 * the frame loop. The first Add installs that hook, and later ones find it in place. Run goes
 * through the animators, then the timelines, then the tweens, with each animator and timeline
 * under its own Guard. Remove only blanks a place in its list, and Run closes the gaps.
 */
namespace Tovan.Engine.Motion;

/// <summary>Moves all tweens, animators and timelines once a frame, between the frame callbacks and the late ones.</summary>
internal static class MotionLoop
{
    private static readonly List<Animator> s_animators = [];
    private static readonly List<Timeline> s_timelines = [];
    private static bool s_isInstalled;

    public static void Install()
    {
        if (s_isInstalled)
        {
            return;
        }

        s_isInstalled = true;
        FrameLoop.AddHook(FramePhase.Motion, Run);
        FrameLoop.Resetting += Clear;
    }

    public static void Add(Animator animator)
    {
        Install();
        s_animators.Add(animator);
    }

    public static void Remove(Animator animator) => Forget(s_animators, animator);

    public static void Add(Timeline timeline)
    {
        Install();
        s_timelines.Add(timeline);
    }

    public static void Remove(Timeline timeline) => Forget(s_timelines, timeline);

    /// <summary>
    /// Count is read again on each pass, so an animator added by a signal during the loop still
    /// advances in this frame.
    /// </summary>
    private static void Run()
    {
        // By index, and free places closed afterwards: a signal may switch any of them on or off.
        for (int i = 0; i < s_animators.Count; i++)
        {
            if (s_animators[i] is { IsDestroyed: false } animator)
            {
                Guard.Run(animator, static a => a.Advance());
            }
        }

        for (int i = 0; i < s_timelines.Count; i++)
        {
            if (s_timelines[i] is { IsDestroyed: false } timeline)
            {
                Guard.Run(timeline, static t => t.Advance());
            }
        }

        s_animators.RemoveAll(static a => a is null);
        s_timelines.RemoveAll(static t => t is null);
        Tweens.Run();
    }

    private static void Forget<T>(List<T> list, T item) where T : class
    {
        int at = list.IndexOf(item);
        if (at >= 0)
        {
            // Taking the entry out here would shift the later ones down, and a loop in Run would
            // skip one.
            list[at] = null!;
        }
    }

    private static void Clear()
    {
        // s_isInstalled stays set, so an Add after a reset does not hook Run in twice.
        s_animators.Clear();
        s_timelines.Clear();
        Tweens.Clear();
    }
}
