namespace Tovan.Engine.Sound;

/// <summary>How loud people find a stretch of stereo sound, in LUFS (ITU-R BS.1770): quiet passages do not count.</summary>
public static class Loudness
{
    /// <summary>A tenth of a second; four of them make one window.</summary>
    private const int Hop = Wave.Rate / 10;

    public static double Of(ReadOnlySpan<float> stereo)
    {
        double[] power = new double[Math.Max(4, stereo.Length / 2 / Hop)];
        for (int channel = 0; channel < 2; channel++)
        {
            // How a head and an ear colour what arrives.
            Biquad head = default;
            Biquad ear = default;
            head.Set(1.53512485958697, -2.69169618940638, 1.19839281085285, 1, -1.69065929318241, 0.73248077421585);
            ear.Set(1, -2, 1, 1, -1.99004745483398, 0.99007225036621);
            for (int i = 0; i < stereo.Length / 2 && i / Hop < power.Length; i++)
            {
                float value = ear.Run(head.Run(stereo[(2 * i) + channel]));
                power[i / Hop] += value * value / Hop;
            }
        }

        double[] windows = [.. Enumerable.Range(0, power.Length - 3).Select(i => power.AsSpan(i, 4).ToArray().Average())];
        double gate = Average(windows, -70) - 10;
        return Average(windows, gate);
    }

    private static double Average(double[] windows, double gate) => ToLoudness(windows.Where(p => ToLoudness(p) > gate).DefaultIfEmpty(0).Average());

    private static double ToLoudness(double power) => -0.691 + (10 * Math.Log10(power + 1e-12));
}
