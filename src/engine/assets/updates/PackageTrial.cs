namespace Tovan.Engine;

/// <summary>A note that the game runs with an update that has not proved itself yet. Found at a later start, it says that the game did not get far with it.</summary>
public sealed class PackageTrial(string file)
{
    private const string StartVariable = "VANTORRA_START";

    /// <summary>In place of the start: the player has closed the game, and nothing was wrong until then.</summary>
    private const string Left = "left";

    private static PackageTrial? s_underWay;
    private static bool s_hasErrors;

    static PackageTrial()
    {
        Log.Written += static (level, _, _) => s_hasErrors |= level >= LogLevel.Error;
        App.Quitting += static () => s_underWay?.Leave(s_hasErrors);
    }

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

    /// <param name="update">The hash of its list of files.</param>
    public void Begin(string update)
    {
        (s_underWay, s_hasErrors) = (this, false);
        Write(update, ThisStart, timesLeft: 0);
    }

    /// <summary>Tries on after the player has left. To be called before anything of the update runs.</summary>
    public void Continue()
    {
        if (Read() is { Update: { } update } note)
        {
            (s_underWay, s_hasErrors) = (this, false);
            Write(update, ThisStart, note.TimesLeft);
        }
    }

    public void End()
    {
        s_underWay = null;
        SafeFile.Try(() => File.Delete(file));
    }

    /// <summary>The update that an earlier start began with and got nowhere. None while all is well.</summary>
    public string? FindFailed() => Read() is { Update: { } update } note && note.Start != ThisStart && note.Start != Left ? update : null;

    /// <summary>Whoever only looks in and closes the game again says nothing about the update. Twice, and he may have found no way on.</summary>
    public void Leave(bool hasErrors)
    {
        if (!hasErrors && !App.IsStartingAnew && Read() is { Update: { } update, TimesLeft: 0 })
        {
            Write(update, Left, timesLeft: 1);
        }
    }

    private (string? Update, string Start, int TimesLeft) Read() =>
        File.Exists(file) && File.ReadAllText(file).Split(' ') is [var update, var start, var left] ? (update, start, left == "0" ? 0 : 1) : default;

    private void Write(string update, string start, int timesLeft) => SafeFile.TryWrite(file, $"{update} {start} {timesLeft}", isOnDisk: true);
}
