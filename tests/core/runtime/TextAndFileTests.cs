/*
 * Covers the text, time, file and notification helpers. The splitter, the server clock and the
 * notification manager are static and carry state from call to call, and several tests check just
 * that: a failed split must not spoil the next, and a second reminder must not be added. File
 * tests work in a temporary folder made for each test and deleted in Dispose.
 */
using Tovan.Core.Utils;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class TextAndFileTests : FreshWorld
{
    private readonly string _folder = Directory.CreateTempSubdirectory("core-files").FullName;

    public override void Dispose()
    {
        FileUtils.SafeDeleteDir(_folder);
        base.Dispose();
    }

    /// <summary>
    /// An empty separator list means the comma. Quotes are dropped from the pieces while brackets
    /// stay, empty pieces are kept, and &amp;quot; becomes a quote sign. The expected pieces are
    /// parted by a bar.
    /// </summary>
    [Theory]
    [InlineData("x,(1,2),y", "x|(1,2)|y")]
    [InlineData("a,\"b,c\",d", "a|b,c|d")]
    [InlineData("k='v,w'", "k=v,w")]
    [InlineData("[1,{2,3}],4", "[1,{2,3}]|4")]
    [InlineData("a,,b", "a||b")]
    [InlineData("a,", "a|")]
    [InlineData(",", "|")]
    [InlineData("\"say \\\"hi\\\", you\"", "say \"hi\", you")]
    [InlineData("<a,b>,&quot;", "<a,b>|\"")]
    public void Lists_split_at_commas_but_not_inside_quotes_and_brackets(string text, string pieces) =>
        Assert.Equal(pieces.Split('|'), StringSpliter.Split(text, []));

    [Fact]
    public void Broken_lists_name_what_is_missing_and_leave_the_next_split_clean()
    {
        Assert.Equal("Not found the end character ')' in the text a,(b.", Assert.Throws<FormatException>(() => StringSpliter.Split("a,(b", ',')).Message);
        // The bracket left open above must not linger in the shared splitter.
        Assert.Equal(["a", "b"], StringSpliter.Split("a;;b", [';'], StringSplitOptions.RemoveEmptyEntries));
        Assert.Empty(StringSpliter.Split(null, ','));
        Assert.Throws<ArgumentException>(() => StringSpliter.Spliter.Reset("", []));
    }

    /// <summary>
    /// With limit -1 the unit steps up while the size exceeds 1024, so 1024 stays in bytes and 1536
    /// becomes 1.50KB. Other limits set the unit: 1536 at rank 2 is 0.00MB. The last rank is 5:
    /// 2^64 / 2^50 = 16384PB.
    /// </summary>
    [Theory]
    [InlineData(1536, -1, "1.50KB", 1)]
    [InlineData(1536, 2, "0.00MB", 2)]
    [InlineData(1536, 0, "1536.00B", 0)]
    [InlineData(1024, -1, "1024.00B", 0)]
    [InlineData(0, -1, "0.00B", 0)]
    [InlineData(ulong.MaxValue, 99, "16384.00PB", 5)]
    public void Sizes_have_units(ulong size, int limit, string text, int rank) =>
        Assert.Equal((text, rank), FileUtils.ConvertUlongToFileize(size, limitRank: limit));

    /// <summary>
    /// 3725 is 1 h, 2 min and 5 s. Hours are left out below one hour, 59.5 rounds to a full minute,
    /// and whole days fall away: 90000 s is 25 h and reads as one.
    /// </summary>
    [Theory]
    [InlineData(3725, "01:02:05")]
    [InlineData(65, "01:05")]
    [InlineData(5, "00:05")]
    [InlineData(59.5, "01:00")]
    [InlineData(90000, "01:00:00")]
    public void Durations_read_like_a_clock(double seconds, string text) => Assert.Equal(text, TimeUtil.FormatSecondsToHMS(seconds));

    [Fact]
    public void The_servers_clock_goes_on_from_its_last_word()
    {
        double before = Clock.RealTime;
        // The server's word is dated 2.5 s back, so the clock should now stand 2500 ms further on.
        // The upper bound also allows for the time the test itself takes.
        TimeUtil.SetServerTimestamp(before - 2.5, 1_700_000_000_000);
        long now = TimeUtil.GetServerTimestamp();
        double passed = Clock.RealTime - before;
        Assert.InRange(now, 1_700_000_002_499, 1_700_000_002_501 + (long)(passed * 1000));
        Assert.Equal(DateTime.UtcNow.Year - 2000, TimeUtil.GetTimeStampInday(2000, 1, 1), 1.0);
    }

    [Fact]
    public void Files_move_copy_and_go_without_an_exception_and_never_eat_themselves()
    {
        string a = Path.Combine(_folder, "deep", "a.txt");
        string b = Path.Combine(_folder, "b.txt");
        Assert.True(FileUtils.SafeWriteAllText(a, "text"));
        // Copying or renaming a file onto itself succeeds and must leave its text intact.
        Assert.True(FileUtils.SafeCopyFile(a, a));
        Assert.True(FileUtils.SafeRenameFile(a, a));
        Assert.True(FileUtils.SafeCopyFile(a, b));
        // The target exists already and is replaced.
        Assert.True(FileUtils.SafeRenameFile(b, a));
        Assert.Equal("text", FileUtils.SafeReadAllText(a));
        Assert.Null(FileUtils.SafeReadAllText(b));
        Assert.False(FileUtils.SafeCopyFile(b, a));
        // Deleting a file that is gone counts as success, whereas copying one fails.
        Assert.True(FileUtils.SafeDeleteFile(b));

        using LogLines log = new();
        // The path is a folder, so writing fails with one logged error and leaves no ".new" file
        // beside it.
        Assert.False(FileUtils.SafeWriteAllText(_folder, "text"));
        Assert.Contains($"SafeWriteAllText failed! path = {_folder} with err = ", Assert.Single(log.Errors));
        Assert.False(File.Exists(_folder + ".new"));
        Assert.True(FileUtils.SafeClearDir(_folder));
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }

    [Fact]
    public void Small_texts()
    {
        Assert.Equal("gnu_linux_64", PlatformUtil.GetNameText(ERuntimePlatform.Linux));
        Assert.Equal("android", PlatformUtil.GetNameText(ERuntimePlatform.Android));
    }

    [Fact]
    public void A_reminder_is_planned_once()
    {
        NotifyMgr.Init(new NotifyInfo { Title = "sign in", Hour = 1, Minute = 65 });
        NotifyMgr.Init(new NotifyInfo { Title = "too late" });
        (int _, string title, string _, DateTime at) = Assert.Single(LocalNotifications.Planned);
        Assert.Equal("sign in", title);
        // 1 h and 65 min make 125 minutes from now. The lower bound leaves a minute for a slow
        // run.
        Assert.InRange((at - DateTime.Now).TotalMinutes, 124, 125.1);
    }
}
