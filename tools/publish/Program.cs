using System.Diagnostics;
using Tovan.Publish;

const string back = "back";
if (args is not [var keyFile, var released, var updates])
{
    Console.Error.WriteLine("""
        Builds the game and signs its code as an update for those who have a released build.
        Usage: dotnet run --project tools/publish -- KEY RELEASED UPDATES
               dotnet run --project tools/publish -- KEY back UPDATES
          KEY       the publisher's private key; made if it is missing. Keep it outside the source tree, and safe.
          RELEASED  the program folder that players have installed
          back      takes the last update back: signs the one before it anew, or returns to the installed code
          UPDATES   the folder of updates on the server
        """);
    return 2;
}

try
{
    string source = Tree.Find();
    using PublisherKey key = PublisherKey.Open(keyFile, source);
    OfferedCode offered = new(updates, key.Pair);
    if (released == back)
    {
        Console.WriteLine(offered.GoBack() is { } earlier ? $"Players get the code {earlier} again at their next start." : "Players return to the installed code at their next start.");
        return 0;
    }

    Release installed = new(released);
    using (Process build = Process.Start("dotnet", ["build", Path.Combine(source, "src/app"), "-c", "Release", "-v", "q", "--nologo"]))
    {
        build.WaitForExit();
        if (build.ExitCode != 0)
        {
            return 1;
        }
    }

    Release fresh = new(Path.Combine(source, "artifacts/bin/Vantorra/release"));
    long version = offered.Replace(fresh.PackAsUpdateOf(installed, key.Pair));
    Console.WriteLine($"The code {version} is signed for {released}. Players get it at their next start.");
    return 0;
}
catch (Exception error) when (error is IOException or FormatException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
