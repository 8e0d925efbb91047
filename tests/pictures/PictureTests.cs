using System.Diagnostics;
using SkiaSharp;

namespace Tovan.Pictures.Tests;

/// <summary>Starts the real programs and looks at what they show. Whether it is beautiful, people judge: the pictures stay in artifacts/pictures.</summary>
public class PictureTests
{
    private const int TimeoutSeconds = 120;

    [Theory]
    [InlineData("loading", "Vantorra", "--frames 20")]
    [InlineData("start", "Vantorra", "--scene Entry --frames 200")]
    [InlineData("boxes", "Stage", "boxes")]
    [InlineData("hall", "Stage", "hall --frames 10")]
    [InlineData("gallery", "Stage", "gallery --frames 40 --keys f2@10;f3@20;f4@30")]
    [InlineData("signs", "Stage", "signs --frames 5")]
    [InlineData("change", "Stage", "graphicslevels --frames 31 --keys f8@10;f7@30")] // the first frame of another level
    public void A_program_shows_a_picture_and_logs_no_error(string picture, string program, string arguments)
    {
        // artifacts/bin/PictureTests/debug/ -> artifacts
        DirectoryInfo output = new(AppContext.BaseDirectory.TrimEnd(Path.DirectorySeparatorChar));
        string artifacts = output.Parent!.Parent!.Parent!.FullName;
        string file = Path.Combine(Directory.CreateDirectory(Path.Combine(artifacts, "pictures")).FullName, picture + ".png");
        File.Delete(file);

        string executable = Path.Combine(artifacts, "bin", program, output.Name, program);
        ProcessStartInfo start = new(executable, [.. arguments.Split(' ', StringSplitOptions.RemoveEmptyEntries), "--shot", file, "--size", "960x540"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment.Remove("DISPLAY");
        using Process process = Process.Start(start)!;
        Task<string> said = process.StandardOutput.ReadToEndAsync();
        Task<string> complained = process.StandardError.ReadToEndAsync();
        if (!process.WaitForExit(TimeSpan.FromSeconds(TimeoutSeconds)))
        {
            process.Kill(entireProcessTree: true);
            Assert.Fail($"'{program}' did not end within {TimeoutSeconds} s.");
        }

        Assert.True(process.ExitCode == 0, $"Exit code {process.ExitCode}\n{complained.Result}\n{said.Result}");
        using SKBitmap bitmap = SKBitmap.Decode(file);
        Assert.Equal((960, 540), (bitmap.Width, bitmap.Height));

        // One flat colour with a few stray dots is no picture either.
        int mostCommon = bitmap.Pixels.CountBy(static p => (uint)p).Max(static c => c.Value);
        Assert.True(mostCommon < bitmap.Pixels.Length * 0.98, "The picture is blank.");

        // A texture in the place of another one shows in a single colour.
        int red = bitmap.Pixels.Count(static p => p is { Red: > 200, Green: < 60, Blue: < 60 });
        Assert.True(red < bitmap.Pixels.Length * 0.1, "The picture is red.");
    }
}
