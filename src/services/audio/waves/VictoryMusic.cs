using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Services.Waves;

/// <summary>A short rise into a bright chord after a won duel.</summary>
internal static class VictoryMusic
{
    public const double Seconds = 6;

    private const double Beat = 60.0 / 128;

    public static float[] Write()
    {
        Score score = new(Seconds, 970);
        ReadOnlySpan<int> rise = [62, 66, 69, 74, 78, 81];
        for (int i = 0; i < rise.Length; i++)
        {
            score.Note(i * Beat / 2, rise[i], 0.3, 0.005, 0.5, 0.16f, 0.35f + (0.06f * i), Instruments.Strings, 0.35f);
        }

        double land = 3 * Beat;
        score.Hit(land, 110, 48, 0.14f, 0.4f, 0.5f, 0.2f, 1500);
        foreach (int note in (ReadOnlySpan<int>)[50, 57, 62, 66, 69, 74, 78])
        {
            score.Note(land, note, 2.2, 0.02, 2.4, 0.1f, 0.3f + (note % 5 * 0.1f), Instruments.Pad);
        }

        foreach ((double beat, int note) in (ReadOnlySpan<(double, int)>)[(4.5, 86), (5, 88), (5.5, 90), (6.5, 93)])
        {
            score.Note(beat * Beat, note, 0.6, 0.004, 1, 0.14f, 0.6f, Instruments.Pluck, 0.45f);
        }

        score.Echo(0.25f, 0.75f, 0.45f);
        return score.Finish(-19);
    }
}
