using System.Diagnostics;
using System.Globalization;
using Tovan.Publish;

if (args is not [var keyFile, var released, var updates])
{
    Console.Error.WriteLine("""
        Builds the game and signs its code as an update for those who have a released build.
        Usage: dotnet run --project tools/publish -- KEY RELEASED UPDATES
          KEY       the publisher's private key; made if it is missing. Keep it outside the source tree, and safe.
          RELEASED  the program folder that players have installed, such as a kept copy of artifacts/bin/Vantorra/release
          UPDATES   the folder of updates on the server
        """);
    return 2;
}

try
{
    string source = Tree.Find();
    using PublisherKey key = PublisherKey.Open(keyFile, source);
    using (Process build = Process.Start("dotnet", ["build", Path.Combine(source, "src/app"), "-c", "Release", "-v", "q", "--nologo"]))
    {
        build.WaitForExit();
        if (build.ExitCode != 0)
        {
            return 1;
        }
    }

    Release fresh = new(Path.Combine(source, "artifacts/bin/Vantorra/release"));
    long version = long.Parse(DateTime.UtcNow.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
    int count = fresh.PublishAsUpdateOf(new Release(released), version, key.Pair, updates);
    Console.WriteLine($"{count} libraries, version {version}, signed for {released}. Players get them at their next start.");
    return 0;
}
catch (Exception error) when (error is IOException or FormatException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
