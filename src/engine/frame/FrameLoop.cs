using System.Diagnostics;

namespace Tovan.Engine;

/// <summary>Turns the world: physics steps, frame callbacks, awaits, motion, late callbacks, destruction, layout and drawing, in this order.</summary>
public static class FrameLoop
{
    private static readonly CallbackList s_steps = new(static c => c.StepOrder, static c => c.CallPhysicsStep());
    private static readonly CallbackList s_frames = new(static c => c.FrameOrder, static c => c.CallFrame());
    private static readonly CallbackList s_lates = new(static c => c.LateOrder, static c => c.CallLateFrame());
    private static readonly List<Component> s_toStart = [];
    private static readonly PhaseHooks[] s_hooks = [.. Enum.GetValues<FramePhase>().Select(static _ => new PhaseHooks())];
    private static long s_lastFrameTicks;

    /// <summary>True while physics steps, frame or late callbacks run.</summary>
    public static bool IsInFrame { get; private set; }

    /// <summary>False while nobody looks: the world goes on, and frames cost no drawing.</summary>
    public static bool IsDrawn
    {
        get => field && !SkipsPicture;
        set;
    } = true;

    /// <summary>Set at the beginning of a frame whose picture nobody would miss.</summary>
    public static bool SkipsPicture { get; set; }

    /// <summary>The world is about to be thrown away: parts of the layer forget what they hold of it.</summary>
    public static event Action? Resetting;

    /// <summary>Calls <paramref name="action"/> in a phase of every frame or step, lower orders first. Parts of the layer live on this; game code uses components.</summary>
    public static void AddHook(FramePhase phase, Action action, int order = 0) => s_hooks[(int)phase].Add(action, order);

    public static void RemoveHook(FramePhase phase, Action action) => s_hooks[(int)phase].Remove(action);

    /// <summary>One frame with the time that really went by since the last.</summary>
    public static void RunFrame()
    {
        long now = Stopwatch.GetTimestamp();
        double elapsed = s_lastFrameTicks == 0 ? 0 : Stopwatch.GetElapsedTime(s_lastFrameTicks, now).TotalSeconds;
        s_lastFrameTicks = now;
        RunFrame(elapsed);
    }

    /// <summary>One frame that counts as <paramref name="elapsedSeconds"/> long; tests drive the world with it.</summary>
    public static void RunFrame(double elapsedSeconds)
    {
        GameAssemblies.InstallParts();
        MainLoop.Claim();
        IsInFrame = true;
        Clock.BeginFrame(elapsedSeconds);
        while (Clock.TryBeginStep())
        {
            RunStep();
        }

        s_hooks[(int)FramePhase.FrameBegin].Run();
        MainLoop.RunPosted();
        StartPending();
        s_frames.Run();
        Waits.Run();
        s_hooks[(int)FramePhase.Awaits].Run();
        s_hooks[(int)FramePhase.Motion].Run();
        StartPending();
        s_lates.Run();
        s_hooks[(int)FramePhase.AfterLate].Run();
        Waits.AfterLate.Run();
        s_hooks[(int)FramePhase.EndOfFrame].Run();
        DestroyQueue.Run();
        IsInFrame = false;
        s_hooks[(int)FramePhase.Layout].Run();
        if (IsDrawn)
        {
            s_hooks[(int)FramePhase.Draw].Run();
        }

        s_hooks[(int)FramePhase.AfterDraw].Run();
        Waits.AfterDraw.Run();
        GameTask.LogUnobserved();
    }

    /// <summary>Runs frames until the test holds; false when it did not within the limit. What works on other threads keeps pace, however busy the machine is.</summary>
    public static bool RunUntil(Func<bool> holds, int frameLimit = 1000, double frameSeconds = 0.02)
    {
        for (int i = 0; i < frameLimit; i++)
        {
            if (holds())
            {
                return true;
            }

            BackgroundWork.Wait();
            RunFrame(frameSeconds);
        }

        return holds();
    }

    /// <summary>Throws the whole world away, for tests and restarts inside the process. Hooks stay.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Guard.Tell(Resetting, static listener => listener());
        s_steps.Clear();
        s_frames.Clear();
        s_lates.Clear();
        s_toStart.Clear();
        DestroyQueue.Clear();
        Waits.Clear();
        MainLoop.Reset();
        Clock.Reset();
        s_lastFrameTicks = 0;
        IsInFrame = false;
    }

    public static void TellQuit() => TellAll(static c => c.CallAppQuit());

    internal static void TellPause(bool paused)
    {
        TellAll(paused ? static c => c.CallAppPause(true) : static c => c.CallAppPause(false));
    }

    internal static void TellFocus(bool focused)
    {
        TellAll(focused ? static c => c.CallAppFocus(true) : static c => c.CallAppFocus(false));
    }

    internal static void Enlist(Component component)
    {
        ComponentClass type = component.Class;
        if (!component.HasBeenStarted && type.HasStarted)
        {
            s_toStart.Add(component);
        }

        if (type.HasStep)
        {
            s_steps.Add(component);
        }

        if (type.HasFrame)
        {
            s_frames.Add(component);
        }

        if (type.HasLate)
        {
            s_lates.Add(component);
        }
    }

    internal static void Delist(Component component)
    {
        ComponentClass type = component.Class;
        if (type.HasStep)
        {
            s_steps.Remove(component);
        }

        if (type.HasFrame)
        {
            s_frames.Remove(component);
        }

        if (type.HasLate)
        {
            s_lates.Remove(component);
        }
    }

    private static void RunStep()
    {
        s_hooks[(int)FramePhase.StepBegin].Run();
        Waits.NextStep.Run();
        StartPending();
        s_steps.Run();
        s_hooks[(int)FramePhase.StepSolve].Run();

        // What came up inside this step may already touch something.
        StartPending();
        s_hooks[(int)FramePhase.StepNotices].Run();
        s_hooks[(int)FramePhase.StepEnd].Run();
        Waits.EndOfStep.Run();
        Clock.InStep = false;
    }

    /// <summary>Starts are given in the order of enabling, also to those that come up meanwhile.</summary>
    private static void StartPending()
    {
        for (int i = 0; i < s_toStart.Count; i++)
        {
            Component component = s_toStart[i];
            if (!component.IsDestroyed)
            {
                Guard.Run(component, static c => c.RunStarted());
            }
        }

        s_toStart.Clear();
    }

    private static void TellAll(Action<Component> call)
    {
        foreach (Component component in SceneObject.FindComponents<Component>(includeInactive: true))
        {
            if (component && component.HasBeenCreated)
            {
                Guard.Run(component, call);
            }
        }
    }
}
