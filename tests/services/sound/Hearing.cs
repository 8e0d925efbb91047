using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Services.Tests.Sound;

/// <summary>Listens to the game without a sound card.</summary>
internal static class Hearing
{
    private const double Frame = 0.02;

    /// <summary>The left ear, from the first frame after the action on.</summary>
    public static float[] Of(double seconds, Action begin)
    {
        using SoundRecording recording = new();
        begin();
        Run(seconds);
        return [.. recording.Samples.ToArray().Where(static (_, i) => i % 2 == 0)];
    }

    public static void Run(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds / Frame); i++)
        {
            FrameLoop.RunFrame(Frame);
        }
    }

    public static double Decibels(IEnumerable<float> samples) => 10 * Math.Log10(samples.Average(static v => (double)v * v) + 1e-12);
}
