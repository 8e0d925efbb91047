namespace Tovan.Engine;

/// <summary>A note that the game is about to run with an update for the first time. It goes once the update has proved itself; found at a later start, it says that the game did not get so far.</summary>
internal sealed class PackageTrial(string file)
{
    private const string StartVariable = "VANTORRA_START";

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
    public void Begin(string update) => SafeFile.TryWrite(file, $"{update} {ThisStart}", isOnDisk: true);

    public void End() => SafeFile.Try(() => File.Delete(file));

    /// <summary>The update that an earlier start began with and got nowhere. None while all is well.</summary>
    public string? FindFailed() =>
        File.Exists(file) && File.ReadAllText(file).Split(' ') is [var update, var start] && start != ThisStart ? update : null;
}
