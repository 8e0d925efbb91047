/*
 * Checks how DataFolder chooses a folder for a running game and closes it to other users.
 * FirstFree holds the folder it returns through the file .inuse, so another call with the same
 * path goes on to the next number, unless .leaving says that the holder is about to go.
 * SocketFolder is tested for paths too long for a socket's address. The tests work in temporary
 * directories of their own, and those about file modes are skipped on Windows.
 */
using System.Net.Sockets;

namespace Tovan.Engine.Tests.Storage;

public sealed class DataFolderTests
{
    [Fact]
    public void A_second_game_on_one_machine_takes_the_next_free_folder()
    {
        string parent = Directory.CreateTempSubdirectory("folders").FullName;
        // The three calls get the same path, and each folder stays held after its call, so even
        // within one process the numbers go up.
        Assert.Equal(["Vantorra", "Vantorra 2", "Vantorra 3"], Enumerable.Range(0, 3).Select(_ => Path.GetFileName(DataFolder.FirstFree(Path.Combine(parent, "Vantorra")))));
    }

    /// <summary>As of a disk that the system has made read-only after errors: nobody else lives there, and what can be read still says who the player is.</summary>
    [Fact]
    public void Whoever_cannot_mark_his_folder_keeps_it()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Sockets can be opened there.");
        string folder = Directory.CreateTempSubdirectory("folders").FullName;
        using Socket unopenable = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        // Binding leaves a socket at the path of the mark, which cannot be opened as a file. That
        // is an error and not another holder, so no folder with a number may come back.
        unopenable.Bind(new UnixDomainSocketEndPoint(Path.Combine(folder, ".inuse")));
        Assert.Equal(folder, DataFolder.FirstFree(folder));
    }

    [Fact]
    public void A_missing_place_for_temporary_files_is_passed_over()
    {
        // A Unix socket's address has room for only about a hundred bytes, which these 100 letters
        // use up.
        string home = Path.Combine(Directory.CreateTempSubdirectory("folders").FullName, new string('x', 100));
        Directory.CreateDirectory(home);
        Assert.True(Directory.Exists(DataFolder.MakeTemporary(static _ => true, null, Path.Combine(home, "missing"))));

        // Sockets go where their address is short enough, and whoever looks for them there finds them.
        string sockets = SocketFolder.Open(home);
        Assert.NotEqual(home, sockets);
        Assert.Equal(sockets, SocketFolder.Find(home));
        // Opening again must lead to the same place, or those who looked for it before would miss
        // it.
        Assert.Equal(sockets, SocketFolder.Open(home));
    }

    /// <summary>Whoever reads a guest's number is that guest.</summary>
    [Fact]
    [System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    public void Other_users_of_the_machine_read_nothing_of_the_players()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There a user's folders are his alone anyway.");
        const UnixFileMode others = UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;
        string folder = Directory.CreateTempSubdirectory("folders").FullName;
        string usual = Path.Combine(folder, "Vantorra");
        string file = Path.Combine(usual, "guest.txt");

        // As former versions have left them, and an interrupted write.
        Directory.CreateDirectory(usual, others | UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        File.WriteAllText(file + ".new", "");
        // Were this leftover used again with its mode, the finished file would be readable by
        // others.
        File.SetUnixFileMode(file + ".new", UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.OtherRead);

        // With isOurs an existing folder is closed to others whatever lies in it; without it, as
        // the next test shows, one with other content keeps its mode.
        DataFolder.FirstFree(usual, isOurs: true);
        SafeFile.Write(file, "1234");
        // The two modes are joined first, so one forbidden bit on either the folder or the file is
        // enough to fail.
        Assert.Equal((UnixFileMode)0, (File.GetUnixFileMode(usual) | File.GetUnixFileMode(file)) & others);
        Assert.Equal((UnixFileMode)0, File.GetUnixFileMode(DataFolder.FirstFree(Path.Combine(folder, "ben"))) & others);
    }

    /// <summary>Who holds the file that marks a folder as in use sends its player on to the next one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    public void No_other_user_can_take_a_named_folder_and_what_else_lies_there_stays_open(bool isEmpty)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There a user's folders are his alone anyway.");
        const UnixFileMode all = UnixFileMode.OtherRead | UnixFileMode.OtherExecute | UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        string folder = Directory.CreateTempSubdirectory("folders").FullName;
        File.SetUnixFileMode(folder, all);
        if (!isEmpty)
        {
            File.WriteAllText(Path.Combine(folder, "recipes.txt"), "");
            File.WriteAllText(Path.Combine(folder, ".inuse"), "");
            // The mark already exists here and is readable by others, so it is not enough to
            // choose the right mode when creating it.
            File.SetUnixFileMode(Path.Combine(folder, ".inuse"), all);
        }

        DataFolder.FirstFree(folder);
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder, ".inuse")));
        // An empty folder is taken over and closed. One with recipes.txt in it stays readable,
        // because others may be using what is there.
        Assert.Equal(!isEmpty, File.GetUnixFileMode(folder).HasFlag(UnixFileMode.OtherRead));
    }

    [Fact]
    public async Task Whoever_starts_the_game_while_it_still_closes_is_the_same_player()
    {
        string folder = Directory.CreateTempSubdirectory("folders").FullName;
        // Opened without sharing, this stands for the game that still runs and holds the folder.
        FileStream closing = new(Path.Combine(folder, ".inuse"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        File.WriteAllText(Path.Combine(folder, ".leaving"), "");
        Task<string> next = Task.Run(() => DataFolder.FirstFree(folder));
        await Task.Delay(100);
        // The newcomer must still be waiting, and neither fail nor move on to the next number.
        Assert.False(next.IsCompleted);
        closing.Dispose();
        Assert.Equal(folder, await next);
        // The folder is now held through the call above, so this one gets the next number.
        Assert.Equal(folder + " 2", DataFolder.FirstFree(folder));
    }
}
