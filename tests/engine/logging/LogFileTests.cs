namespace Tovan.Engine.Tests.Logging;

public class LogFileTests
{
    [Fact]
    public void The_log_file_keeps_the_newest_lines_within_its_limit()
    {
        string path = Path.Combine(DataFolder.Path, "game.log");
        using (LogFile file = new(path, limitBytes: 2000))
        {
            Parallel.For(0, 100, static i => Log.Info($"<color=#FF0000>line</color> {i} a<b"));
            Log.Exception(new InvalidOperationException("last"));
        }

        Log.Info("after");
        string[] lines = File.ReadAllLines(path);
        Assert.InRange(new FileInfo(path).Length, 500, 2000);
        Assert.All(lines[..^2], static l => Assert.Matches(@"^\d\d:\d\d:\d\d\.\d{3}       line \d+ a<b$", l));
        Assert.EndsWith("ERROR InvalidOperationException: last", lines[^2]);
        Assert.Equal("System.InvalidOperationException: last", lines[^1]);
    }
}
