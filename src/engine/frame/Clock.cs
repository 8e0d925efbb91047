using System.Diagnostics;

namespace Tovan.Engine;

/// <summary>The three clocks: scaled game time, unscaled frame time and real time since the start.</summary>
public static class Clock
{
    /// <summary>A frame that took longer counts as this long in game time: the game slows down instead of running ever more steps.</summary>
    private const double LongestFrameSeconds = 0.25;

    private const float ShortestStepSeconds = 0.0001f;

    private static readonly long s_start = Stopwatch.GetTimestamp();
    private static readonly long s_startUtc = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
    private static long s_calendarShift;
    private static double s_realOffset;
    private static long s_frameStart;
    private static double s_sceneLoadTime;
    private static long s_steppedUtc;
    private static long s_steppedFromUtc;
    private static long s_framesUtc;

    /// <summary>Seconds from one physics step to the next, in game time. Steps without a length are refused: a frame would never see the last of them.</summary>
    public static float FixedStep { get; set => field = value is >= ShortestStepSeconds and <= 1 ? value : field; } = 0.02f;

    /// <summary>How fast game time runs, 0 to 100; 0 stops physics, scaled waits and tweens.</summary>
    public static float TimeScale { get; set => field = value > 0 ? MathF.Min(value, 100) : 0; } = 1;

    /// <summary>Seconds of game time. Inside a physics step, the time of that step.</summary>
    public static double Time => InStep ? StepTime : FrameTime;

    /// <summary>Seconds of game time since the last frame; inside a physics step the fixed step.</summary>
    public static float DeltaTime => InStep ? FixedStep : FrameDelta;

    /// <summary>Seconds since the last frame, whatever the time scale.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>Seconds of frame time since the start, whatever the time scale.</summary>
    public static double UnscaledTime { get; private set; }

    /// <summary>An average over the last frames, for readouts and gentle easing.</summary>
    public static float SmoothDeltaTime { get; private set; }

    /// <summary>Seconds since the program started; runs on while the game stands still or has lost the focus.</summary>
    public static double RealTime => (Volatile.Read(ref s_steppedUtc) is > 0 and long stepped ? (stepped - s_steppedFromUtc) / 1000.0 : Stopwatch.GetElapsedTime(s_start).TotalSeconds) + s_realOffset;

    public static long FrameNumber { get; private set; }

    /// <summary>Seconds of game time since the last single scene load.</summary>
    public static double TimeSinceSceneLoad => Time - s_sceneLoadTime;

    /// <summary>The machine's calendar, for dates only: it jumps when somebody sets it.</summary>
    public static long UtcNowMilliseconds =>
        (Volatile.Read(ref s_steppedUtc) is > 0 and long stepped ? stepped : DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()) + Volatile.Read(ref s_calendarShift);

    /// <summary>The calendar's time at the start of the program and all that has passed since, for whatever lasts or ends: it only runs forward.</summary>
    public static long SteadyUtcMilliseconds =>
        Volatile.Read(ref s_steppedUtc) is > 0 and long stepped ? stepped : s_startUtc + (long)Stopwatch.GetElapsedTime(s_start).TotalMilliseconds;

    public static bool InStep { get; internal set; }

    /// <summary>Real time stands still between the calls of <see cref="SetUtc"/>: work takes none, so that it comes to the same on any machine.</summary>
    public static bool IsStepped => Volatile.Read(ref s_steppedUtc) > 0;

    /// <summary>Seconds of work since the running frame began.</summary>
    internal static double FrameWork => IsStepped ? 0 : Stopwatch.GetElapsedTime(s_frameStart).TotalSeconds;

    /// <summary>Game time of the last physics step.</summary>
    public static double StepTime { get; private set; }

    /// <summary>Game time of the frame, also inside a step.</summary>
    public static double FrameTime { get; private set; }

    internal static float FrameDelta { get; private set; }

    internal static void BeginFrame(double elapsedSeconds)
    {
        FrameNumber++;
        s_frameStart = Stopwatch.GetTimestamp();
        elapsedSeconds = Math.Max(0, elapsedSeconds);
        double counted = Math.Min(elapsedSeconds, LongestFrameSeconds);
        UnscaledDeltaTime = (float)elapsedSeconds;
        UnscaledTime += elapsedSeconds;
        if (s_framesUtc > 0)
        {
            Volatile.Write(ref s_steppedUtc, s_framesUtc + (long)Math.Round(UnscaledTime * 1000));
        }

        FrameDelta = (float)(counted * TimeScale);
        FrameTime += counted * TimeScale;
        SmoothDeltaTime = FrameNumber == 1 ? UnscaledDeltaTime : SmoothDeltaTime + ((UnscaledDeltaTime - SmoothDeltaTime) * 0.1f);
    }

    /// <summary>Moves step time on when game time has reached the next step.</summary>
    internal static bool TryBeginStep()
    {
        // A hair of tolerance: 50 frames of 0.02 s must give 50 steps.
        if (TimeScale <= 0 || StepTime + FixedStep > FrameTime + 1e-6)
        {
            return false;
        }

        StepTime += FixedStep;
        InStep = true;
        return true;
    }

    internal static void MarkSceneLoad() => s_sceneLoadTime = FrameTime;

    /// <summary>For tests: the calendar and real time stand at this moment until the next call, for the game and for servers inside it. 0 lets it run again.</summary>
    public static void SetUtc(long milliseconds)
    {
        if (s_framesUtc > 0)
        {
            // From here on the caller moves it, and whatever the date is, real time goes on.
            s_steppedFromUtc += milliseconds - s_steppedUtc;
            s_framesUtc = 0;
        }

        Step(milliseconds);
    }

    /// <summary>For tests: the calendar and real time begin at this moment and go on as the frames say, however long they take.</summary>
    public static void FollowFrames(long milliseconds)
    {
        s_framesUtc = milliseconds - (long)Math.Round(UnscaledTime * 1000);
        Step(milliseconds);
    }

    /// <summary>For tests: somebody has set the machine's clock, this much later than it was at first.</summary>
    public static void ShiftCalendar(long milliseconds) => Volatile.Write(ref s_calendarShift, milliseconds);

    /// <summary>For tests: real time jumps ahead without anybody waiting.</summary>
    public static void SkipRealTime(double seconds) => s_realOffset += seconds;

    private static void Step(long milliseconds)
    {
        if (!IsStepped)
        {
            s_steppedFromUtc = milliseconds;
        }

        Volatile.Write(ref s_steppedUtc, milliseconds);
    }

    internal static void Reset()
    {
        FixedStep = 0.02f;
        TimeScale = 1;
        FrameNumber = 0;
        StepTime = FrameTime = UnscaledTime = s_sceneLoadTime = s_realOffset = 0;
        FrameDelta = UnscaledDeltaTime = SmoothDeltaTime = 0;
        InStep = false;
        SetUtc(0);
        ShiftCalendar(0);
    }
}
