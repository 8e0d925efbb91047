using System.Security.Cryptography;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Patch;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>Whose code an update may bring.</summary>
public sealed class CodeUpdateTests : FirstScene
{
    private const string Image = "code/Assemblies/Tovan.Vantorra.Entry.dll.bytes";

    private readonly string _marks = CodeUpdate.MarkFolder = Directory.CreateTempSubdirectory().FullName;

    private readonly ECDsa _publisher = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    public CodeUpdateTests() => ConfigManager.Inst.SetProperty(AppConst.UpdateKey, Convert.ToBase64String(_publisher.ExportSubjectPublicKeyInfo()));

    public override void Dispose()
    {
        ConfigManager.Inst.SetProperty(AppConst.UpdateKey, "");
        _publisher.Dispose();
        Directory.Delete(_marks, recursive: true);
        base.Dispose();
    }

    [Theory]
    [InlineData("", null)]
    [InlineData("unsigned", "it is not signed")]
    [InlineData("other key", "not signed with the publisher's key")]
    [InlineData("changed list", "not signed with the publisher's key")]
    [InlineData("changed", Image + " was changed")]
    [InlineData("missing", Image + " is missing")]
    [InlineData("older", "version 2 is older than 3")]
    [InlineData("other program", "made for another version of the program")]
    [InlineData("without its entry", "Tovan.Vantorra.Entry is missing")]
    public void Only_whole_and_new_code_of_the_publisher_is_taken(string fault, string? reason)
    {
        SortedDictionary<string, byte[]> files = Sign(version: 2, fault == "without its entry" ? "Engine" : "Tovan.Vantorra.Entry", isForThis: fault != "other program", fault == "other key");
        switch (fault)
        {
            case "unsigned":
                files.Remove(SignedCode.SignatureFile);
                break;
            case "changed list":
                files[SignedCode.ListFile][15]++;
                break;
            case "changed":
                files[Image][200] ^= 1;
                break;
            case "missing":
                files.Remove(Image);
                break;
        }

        string folder = Directory.CreateTempSubdirectory().FullName;
        CodeUpdate.Remember(Write(Sign(fault == "older" ? 3 : 1, "Engine", isForThis: true, isForeign: false), Path.Combine(folder, "before")));
        string? found = CodeUpdate.FindFault(Write(files, Path.Combine(folder, "now")));
        Assert.Equal(reason is null, found is null);
        Assert.Contains(reason ?? "", found ?? "");
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("A,0123\nB,4567", 2)]
    [InlineData("A,0123\n", null)]
    [InlineData("A", null)]
    [InlineData("A,0123,x", null)]
    public void The_manifest_has_a_name_and_a_hash_in_each_line(string text, int? count) => Assert.Equal(count, LoadDll.LoadManifest(text)?.Count);

    [Fact]
    public void An_update_with_foreign_code_is_told_once_and_leaves_what_was_here()
    {
        Offer(Road, "new road");
        Start();
        WaitForBox();
        PressOk();
        WaitUntil(static () => HasArrived);

        Offer(Road, "bad road");
        Offer(Image, "foreign");
        Restart();
        WaitForBox();
        PressOk();
        WaitForBox();
        Assert.Equal(BaseTranslater.GetTRANS("BaseLoadingBox_UpdateSetAside"), BoxText);
        PressOk();
        WaitUntil(static () => HasArrived);
        Assert.Equal("new road", Assets.ReadText(Road));

        Restart();
        WaitUntil(static () => HasArrived);
        Assert.Equal("new road", Assets.ReadText(Road));
    }

    [Fact]
    public void Code_for_another_build_is_passed_over_and_the_content_taken()
    {
        Offer(Road, "new road");
        foreach ((string path, byte[] file) in Sign(version: 2, "Tovan.Vantorra.Entry", isForThis: false, isForeign: false))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Offered(path))!);
            File.WriteAllBytes(Offered(path), file);
        }

        Start();
        WaitForBox();
        Assert.Contains("files: 1", BoxText);
        PressOk();
        WaitUntil(static () => HasArrived);
        Assert.Equal("new road", Assets.ReadText(Road));
    }

    [Fact]
    public void Without_a_key_the_content_of_an_update_counts_and_its_code_is_not_even_fetched()
    {
        ConfigManager.Inst.SetProperty(AppConst.UpdateKey, "");
        Offer(Road, "new road");
        Offer(Image, "foreign");
        Start();
        WaitForBox();
        Assert.Contains("files: 1", BoxText);
        PressOk();
        WaitUntil(static () => HasArrived);
        Assert.Equal("new road", Assets.ReadText(Road));
        Assert.DoesNotContain(Net.Paths, static path => path.Contains("code_", StringComparison.Ordinal));
    }

    private SortedDictionary<string, byte[]> Sign(long version, string library, bool isForThis, bool isForeign)
    {
        byte[] image = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, library + ".dll"));
        SortedDictionary<string, byte[]> files = LoadDll.Pack([(library, image, isForThis ? image : [1, 2, 3])]);
        using ECDsa other = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        (files[SignedCode.ListFile], files[SignedCode.SignatureFile]) = SignedCode.Sign(version, files, isForeign ? other : _publisher);
        return files;
    }

    private static ContentFiles Write(SortedDictionary<string, byte[]> files, string folder)
    {
        foreach ((string path, byte[] file) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
            File.WriteAllBytes(Path.Combine(folder, path), file);
        }

        return new ContentFiles(folder);
    }
}
