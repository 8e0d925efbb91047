/*
 * Runs the local store through its typed values and its text files. One key and one file name
 * serve the whole class, and both are deleted after each test because the store may keep them
 * beyond it.
 */
namespace Tovan.Core.Tests;

public sealed class LocalSaveTests : FreshWorld
{
    private const string Key = "local save test";
    private const string File = "local-save-test.txt";
    private readonly ILocalSave _store = Core.LocalSave;

    public override void Dispose()
    {
        // The store's entries go before the base class takes down its world.
        _store.DeleteKey(Key);
        _store.DeleteFile(File);
        base.Dispose();
    }

    [Fact]
    public void Values_come_back_until_they_are_deleted_and_never_show_in_the_log()
    {
        using LogLines log = new();
        Assert.Equal(4, _store.GetInt(Key, 4));
        _store.SetInt(Key, 7);
        Assert.Equal(7, _store.GetInt(Key));
        _store.SetFloat(Key, 1.5f);
        Assert.Equal(1.5f, _store.GetFloat(Key));
        _store.SetString(Key, "secret");
        Assert.Equal("secret", _store.GetString(Key));
        _store.DeleteKey(Key);
        Assert.False(_store.HasKey(Key));
        // The log names the key but not the stored text.
        Assert.Equal([$"key={Key}", $"GetString key={Key}", $"key={Key}"], log.All);
    }

    [Fact]
    public void Files_are_replaced_as_a_whole_and_missing_ones_are_no_error()
    {
        _store.DeleteFile(File);
        Assert.Null(_store.ReadFileText(File));
        _store.WriteFileText(File, "a longer text");
        _store.WriteFileText(File, "ü");
        _store.CreateFile(File);
        Assert.Equal("ü", _store.ReadFileText(File));
        // "ü" takes two bytes in UTF-8, so nothing of the longer text and no byte order mark is
        // left. CreateFile has kept the existing content.
        Assert.Equal(2, new FileInfo(Path.Combine(LocalSave.DataPath, File)).Length);
    }
}
