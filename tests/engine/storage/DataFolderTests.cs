namespace Tovan.Engine.Tests.Storage;

public sealed class DataFolderTests
{
    [Fact]
    public void A_second_game_on_one_machine_takes_the_next_free_folder()
    {
        string parent = Directory.CreateTempSubdirectory("folders").FullName;
        Assert.Equal(["Vantorra", "Vantorra 2", "Vantorra 3"], Enumerable.Range(0, 3).Select(_ => Path.GetFileName(DataFolder.FirstFree(parent))));
    }
}
