namespace Tovan.Engine;

/// <summary>A note that the game is about to run with an update for the first time. It goes once the update has proved itself; found by a later process, it says that the game did not get so far.</summary>
internal sealed class PackageTrial(string file)
{
    private const string ProcessKey = "Vantorra.Process";

    /// <summary>The same for all that ever runs in this process, and for no other.</summary>
    private static string ThisProcess
    {
        get
        {
            if (AppContext.GetData(ProcessKey) is not string name)
            {
                AppContext.SetData(ProcessKey, name = Guid.NewGuid().ToString("N"));
            }

            return name;
        }
    }

    /// <param name="update">The hash of its list of files.</param>
    public void Begin(string update) => SafeFile.TryWrite(file, $"{update} {ThisProcess}", isOnDisk: true);

    public void End() => SafeFile.Try(() => File.Delete(file));

    /// <summary>The update that an earlier process began with and got nowhere. None while all is well.</summary>
    public string? FindFailed() =>
        File.Exists(file) && File.ReadAllText(file).Split(' ') is [var update, var process] && process != ThisProcess ? update : null;
}
