using SkiaSharp;
using Tovan.Engine;
using Tovan.WorldTool;

namespace Tovan.Vantorra.World.Tests;

public sealed class WorldFilesTests
{
    /// <summary>Else coins hang where a ramp stood, and the map shows roads that are gone.</summary>
    [Fact]
    public void What_follows_from_the_land_was_written_anew_after_its_last_change()
    {
        string fresh = Directory.CreateTempSubdirectory("world").FullName;
        WorldFiles.Write(fresh);
        string[] files = [.. Directory.EnumerateFiles(fresh, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(fresh, file))];
        Assert.NotEmpty(files);
        string[] stale = [.. files.Where(file => !IsSame(Path.Combine(fresh, file), Path.Combine(Assets.ContentFolder!, file)))];
        Assert.True(stale.Length == 0, $"Run 'dotnet run -c Release --project tools/world': {string.Join(", ", stale)}");
    }

    private static bool IsSame(string one, string other) => File.Exists(other)
        && (one.EndsWith(".jpg", StringComparison.Ordinal) ? LooksSame(one, other) : File.ReadAllText(one) == File.ReadAllText(other));

    /// <summary>Another processor rounds a little differently, but draws no house elsewhere.</summary>
    private static bool LooksSame(string one, string other)
    {
        const int rounding = 32;
        using SKBitmap first = SKBitmap.Decode(one);
        using SKBitmap second = SKBitmap.Decode(other);
        ReadOnlySpan<byte> firsts = first.GetPixelSpan();
        ReadOnlySpan<byte> seconds = second.GetPixelSpan();
        bool isSame = firsts.Length == seconds.Length;
        for (int i = 0; isSame && i < firsts.Length; i++)
        {
            isSame = Math.Abs(firsts[i] - seconds[i]) < rounding;
        }

        return isSame;
    }
}
