namespace Tovan.Engine;

/// <summary>What waits to be destroyed: at the end of this frame, or when its time has come.</summary>
internal static class DestroyQueue
{
    private static readonly List<(EngineObject Target, double Due)> s_later = [];
    private static List<EngineObject> s_now = [];
    private static List<EngineObject> s_running = [];

    public static void Add(EngineObject target, float delaySeconds)
    {
        if (delaySeconds > 0)
        {
            s_later.Add((target, Clock.Time + delaySeconds));
        }
        else if (!target.IsDying)
        {
            target.IsDying = true;
            s_now.Add(target);
        }
    }

    public static void Run()
    {
        for (int i = s_later.Count - 1; i >= 0; i--)
        {
            if (s_later[i].Due <= Clock.Time)
            {
                EngineObject target = s_later[i].Target;
                s_later.RemoveAt(i);
                if (target)
                {
                    Add(target, 0);
                }
            }
        }

        // A destroyed callback may destroy more: that belongs to the same end of frame.
        while (s_now.Count > 0)
        {
            (s_now, s_running) = (s_running, s_now);
            foreach (EngineObject target in s_running)
            {
                Guard.Run(target, EngineObject.DestroyNow);
            }

            s_running.Clear();
        }
    }

    public static void Clear()
    {
        s_later.Clear();
        s_now.Clear();
    }
}
