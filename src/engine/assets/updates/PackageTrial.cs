namespace Tovan.Engine;

/// <summary>Notes how the player's visits with an update end. A single bad end may be a power cut; after two, he is asked whether he wants to play without it.</summary>
public sealed class PackageTrial(string file)
{
    private const int MostBadEnds = 2;
    private const string StartVariable = "VANTORRA_START";

    /// <summary>In place of the start: it has ended in order.</summary>
    private const string Ended = "ended";

    private static PackageTrial? s_underWay;
    private static VisitStage s_stage;
    private static bool s_hasFaults;

    static PackageTrial()
    {
        Log.Written += static (level, _, _) => s_hasFaults |= level == LogLevel.Exception;
        App.Quitting += static () =>
        {
            if (!App.IsStartingAnew)
            {
                s_underWay?.Leave();
            }
        };
    }

    /// <summary>The player has driven and closed the game, and nothing was wrong until then.</summary>
    public Action? Proved { get; init; }

    public bool IsDoubted => Read().BadEnds >= MostBadEnds;

    /// <summary>Of this start of the game. A program that the game itself starts anew belongs to it.</summary>
    private static string ThisStart
    {
        get
        {
            if (Environment.GetEnvironmentVariable(StartVariable) is not { Length: > 0 } name)
            {
                Environment.SetEnvironmentVariable(StartVariable, name = Guid.NewGuid().ToString("N"));
            }

            return name;
        }
    }

    /// <summary>Whatever has happened so far, this visit does not speak for the update.</summary>
    public static void NoteFault() => s_hasFaults = true;

    /// <summary>Who comes back from a drive has driven.</summary>
    public static void Reach(VisitStage stage) => s_stage = s_stage == VisitStage.Driving ? s_stage : stage;

    /// <param name="isTrusted">It has proved itself before.</param>
    public void Begin(bool isTrusted = false)
    {
        (s_underWay, s_hasFaults) = (this, false);
        Write(ThisStart, 0, isTrusted);
    }

    /// <summary>To be called before anything of the update runs.</summary>
    public void Continue()
    {
        s_underWay = this;
        (int badEnds, bool isTrusted) = Read();
        Write(ThisStart, badEnds, isTrusted);
    }

    /// <summary>The player wants to keep the update.</summary>
    public void Forgive() => Write(Ended, 0, isTrusted: true);

    /// <summary>There is no update in use any more.</summary>
    public void End()
    {
        s_underWay = null;
        SafeFile.Try(() => File.Delete(file));
    }

    /// <summary>The window was closed. With a new update, who did so before the hall or on the way to a drive has perhaps found no way on, and faults in the log may be its own.</summary>
    public void Leave()
    {
        (int badEnds, bool isTrusted) = Read();
        if (s_stage == VisitStage.Driving && !s_hasFaults)
        {
            Write(Ended, 0, isTrusted: true);
            Proved?.Invoke();
        }
        else
        {
            bool isBad = !isTrusted && (s_hasFaults || s_stage is VisitStage.Begun or VisitStage.OnTheWay);
            Write(Ended, badEnds + (isBad ? 1 : 0), isTrusted);
        }

        (s_stage, s_hasFaults) = (VisitStage.Begun, false);
    }

    /// <summary>With a former start that never came to its end.</summary>
    private (int BadEnds, bool IsTrusted) Read() =>
        File.Exists(file) && File.ReadAllText(file).Split(' ') is [var start, var ends, var trust] && int.TryParse(ends, out int badEnds)
            ? (badEnds + (start == Ended || start == ThisStart ? 0 : 1), trust == "trusted")
            : default;

    private void Write(string start, int badEnds, bool isTrusted) => SafeFile.TryWrite(file, $"{start} {badEnds} {(isTrusted ? "trusted" : "new")}", isOnDisk: true);
}
