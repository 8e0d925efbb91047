namespace Tovan.Engine.Tests.Storage;

public sealed class DataFolderTests
{
    [Fact]
    public void A_second_game_on_one_machine_takes_the_next_free_folder()
    {
        string parent = Directory.CreateTempSubdirectory("folders").FullName;
        Assert.Equal(["Vantorra", "Vantorra 2", "Vantorra 3"], Enumerable.Range(0, 3).Select(_ => Path.GetFileName(DataFolder.FirstFree(Path.Combine(parent, "Vantorra")))));
    }

    [Fact]
    public async Task Whoever_starts_the_game_while_it_still_closes_is_the_same_player()
    {
        string folder = Directory.CreateTempSubdirectory("folders").FullName;
        FileStream closing = new(Path.Combine(folder, ".inuse"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        File.WriteAllText(Path.Combine(folder, ".leaving"), "");
        Task<string> next = Task.Run(() => DataFolder.FirstFree(folder));
        await Task.Delay(100);
        Assert.False(next.IsCompleted);
        closing.Dispose();
        Assert.Equal(folder, await next);
        Assert.Equal(folder + " 2", DataFolder.FirstFree(folder));
    }
}
