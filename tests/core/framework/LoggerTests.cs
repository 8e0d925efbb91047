/*
 * Checks what Core.Log writes to the engine's log and what it passes on to the crash reporter.
 * LogLines collects the engine's lines while a test runs, sorted by engine level. The tests cover
 * the layout of a line, the level below which nothing is written, and logging from many threads.
 */
using System.Text.RegularExpressions;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class LoggerTests : FreshWorld
{
    [Theory]
    [InlineData(ELogLevel.Debug, LogLevel.Info, "<color=0099bc><b>[debug]</b></color>[", "000000")]
    [InlineData(ELogLevel.Info, LogLevel.Info, "<color=0099bc><b>[info]</b></color>[", "00FF18")]
    [InlineData(ELogLevel.Warn, LogLevel.Warning, "<color=#0099bc><b>[warn]</b></color>[", "FF9400")]
    [InlineData(ELogLevel.Error, LogLevel.Error, "<color=red><b>[error]</b></color>[", "FF0000")]
    [InlineData(ELogLevel.Exception, LogLevel.Error, "<color=red><b>[error]</b></color>[", "FF00BD")]
    public void A_line_carries_its_level_time_and_colour(ELogLevel level, LogLevel engineLevel, string head, string colour)
    {
        using LogLines log = new();
        // Even the Debug row must be written at this setting: Log with an explicit level is not
        // held back by it, unlike Debug, Info and Warning in the next test.
        Core.Log.SetLogLevel(ELogLevel.Exception);
        Core.Log.Log(level, "hello");
        string line = Assert.Single(log.Of(engineLevel));
        // The pattern has no end anchor, because lines at engine level Error go on after the text.
        Assert.Matches($@"^{Regex.Escape(head)}\d{{4}}-\d\d-\d\d \d\d:\d\d:\d\d \d{{3}}\] - <color=#{colour}>hello</color>", line);
        Assert.Equal(engineLevel == LogLevel.Error, line.Contains("</color>[Tovan.Core.Logger::"));
    }

    [Fact]
    public void Only_what_is_grave_enough_is_written_and_errors_reach_the_crash_reporter_undecorated()
    {
        using LogLines log = new();
        // The counter is shared, so only its growth is compared.
        int reports = CrashReports.Count;
        Core.Log.SetLogLevel(ELogLevel.Error);
        Core.Log.Debug("no {0}", 1);
        Core.Log.Info("no");
        // One argument is missing, yet nothing throws: a line that is held back is never
        // formatted. The same mistake in Error throws below.
        Core.Log.Warning("no {0} {1}", 1);
        Assert.Empty(log.All);
        Core.Log.Error("lost {0} of {1}", 2, 3);
        Assert.Equal("lost 2 of 3", CrashReports.LastText);
        Core.Log.Exception("bad");
        Assert.Equal(2, log.Errors.Count);
        Assert.Equal(reports + 2, CrashReports.Count);
        Core.Log.Log((ELogLevel)9, "nothing");
        Assert.Equal(2, log.All.Count);
        Assert.Throws<FormatException>(() => Core.Log.Error("{0} {1}", 1));
    }

    [Fact]
    public void Many_threads_may_log_at_once_without_mixing_their_lines()
    {
        using LogLines log = new();
        Parallel.For(0, 400, i => Core.Log.Warning("thread {0}.", i));
        // A mixed line fails the pattern and gives an empty text, and a repeated one falls to
        // Distinct; either brings the count below 400.
        Assert.Equal(400, log.All.Select(static line => Regex.Match(line, @"<color=#FF9400>thread \d+\.</color>$").Value).Where(static text => text != "").Distinct().Count());
    }
}
