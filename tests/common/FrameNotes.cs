using System.Diagnostics.Tracing;
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;
using Tovan.Engine;

namespace Tovan.Tests;

/// <summary>Notes how long the main thread works on each frame, and at what. Only its own time of the processor counts, so other programs don't change it.</summary>
public sealed class FrameNotes : EventListener
{
    private const double LeastMs = 0.5;

    private static readonly (FramePhase End, string Name)[] s_parts =
    [
        (FramePhase.FrameBegin, "steps"), (FramePhase.Awaits, "callbacks"), (FramePhase.Motion, "awaits"), (FramePhase.AfterLate, "late callbacks"),
        (FramePhase.Layout, "loads and copies"), (FramePhase.Draw, "layout"), (FramePhase.AfterDraw, "sunlight"),
    ];

    private readonly List<Frame> _frames = [];
    private readonly List<(DateTime At, string Name)> _compiled = [];
    private readonly Action[] _hooks;
    private readonly double[] _marks = new double[s_parts.Length];
    private readonly long _thread = OperatingSystem.IsLinux() ? gettid() : 0;
    private double _start;
    private DateTime _startUtc;
    private TimeSpan _paused;
    private TimeSpan _compiling;
    private long _allocated;
    private int _placedBefore;
    private string _at = "";

    public FrameNotes()
    {
        _hooks = new Action[s_parts.Length];
        for (int i = 0; i < s_parts.Length; i++)
        {
            int part = i;
            FrameLoop.AddHook(s_parts[i].End, _hooks[i] = () => _marks[part] = WorkedMs(), int.MinValue);
        }
    }

    /// <summary>Things that have come into the world.</summary>
    public int Placed { get; set; }

    /// <param name="at">Where or when it is, for the reader.</param>
    public void Begin(string at)
    {
        _at = at;
        _placedBefore = Placed;
        _startUtc = DateTime.UtcNow;
        (_paused, _compiling, _allocated) = (GC.GetTotalPauseDuration(), JitInfo.GetCompilationTime(currentThread: true), GC.GetAllocatedBytesForCurrentThread());
        _start = WorkedMs();
    }

    public void End()
    {
        double ms = WorkedMs() - _start;
        double[] parts = new double[_marks.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            parts[i] = _marks[i] - (i == 0 ? _start : _marks[i - 1]);
        }

        _frames.Add(new Frame(
            _at, ms, parts, (GC.GetTotalPauseDuration() - _paused).TotalMilliseconds, (JitInfo.GetCompilationTime(currentThread: true) - _compiling).TotalMilliseconds,
            GC.GetAllocatedBytesForCurrentThread() - _allocated, Placed - _placedBefore, _startUtc, DateTime.UtcNow));
    }

    /// <summary>A line for all of them, then the longest with their causes.</summary>
    public IEnumerable<string> Tell(int longest)
    {
        _frames.Sort(static (a, b) => b.Ms.CompareTo(a.Ms));
        yield return Say($"{_frames.Count} frames, mean {_frames.Average(static f => f.Ms):0.00} ms of the main thread, 99 % below {_frames[_frames.Count / 100].Ms:0.0} ms, {_frames.Count(static f => f.Ms > 8)} above 8 ms; {Placed} things placed, {_frames.Sum(static f => f.Allocated) / 1e6:0} MB allocated");
        foreach (Frame frame in _frames.Take(longest))
        {
            IEnumerable<string> causes = s_parts.Zip(frame.Parts).Where(static p => p.Second >= LeastMs).OrderByDescending(static p => p.Second).Select(static p => Say($"{p.First.Name} {p.Second:0.0}"));
            yield return Say($"{frame.Ms,6:0.0} ms at {frame.At}: {string.Join(", ", causes)}; of these collecting {frame.Collecting:0.0}, compiling {frame.Compiling:0.0}; {frame.Placed} things placed, {frame.Allocated / 1e3:0} KB");
            if (frame.Compiling >= LeastMs)
            {
                yield return "          compiled: " + string.Join(", ", CompiledIn(frame));
            }
        }
    }

    public override void Dispose()
    {
        for (int i = 0; i < s_parts.Length; i++)
        {
            FrameLoop.RemoveHook(s_parts[i].End, _hooks[i]);
        }

        base.Dispose();
    }

    protected override void OnEventSourceCreated(EventSource eventSource)
    {
        const EventKeywords compiling = (EventKeywords)0x10;
        if (eventSource.Name == "Microsoft-Windows-DotNETRuntime")
        {
            EnableEvents(eventSource, EventLevel.Verbose, compiling);
        }
    }

    /// <summary>With its tier: 1 is quick code, 2 and 4 are optimised.</summary>
    protected override void OnEventWritten(EventWrittenEventArgs eventData)
    {
        if (_compiled is not null && eventData.OSThreadId == _thread && eventData.EventName?.StartsWith("MethodLoadVerbose", StringComparison.Ordinal) == true)
        {
            lock (_compiled)
            {
                _compiled.Add((eventData.TimeStamp, $"{eventData.Payload![6]}.{eventData.Payload[7]} {((uint)eventData.Payload[5]! >> 7) & 7}"));
            }
        }
    }

    private string[] CompiledIn(Frame frame)
    {
        lock (_compiled)
        {
            return [.. _compiled.Where(c => c.At >= frame.From && c.At <= frame.To).Select(static c => c.Name).Distinct().Take(8)];
        }
    }

    private static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private static double WorkedMs()
    {
        const int threadClock = 3;
        return OperatingSystem.IsLinux() && GetTime(threadClock, out TimeSpec time) == 0 ? (time.Seconds * 1e3) + (time.Nanoseconds / 1e6) : System.Diagnostics.Stopwatch.GetTimestamp() * 1e3 / System.Diagnostics.Stopwatch.Frequency;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    [DllImport("libc")]
    private static extern int gettid();

    private struct TimeSpec
    {
        public long Seconds;
        public long Nanoseconds;
    }

    private sealed record Frame(string At, double Ms, double[] Parts, double Collecting, double Compiling, long Allocated, int Placed, DateTime From, DateTime To);
}
