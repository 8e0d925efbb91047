namespace Tovan.Engine.Sound;

/// <summary>From samples to frequencies and back.</summary>
public static class Spectrum
{
    /// <summary>In place; the length must be a power of two.</summary>
    public static void Transform(double[] real, double[] imaginary)
    {
        int length = real.Length;
        for (int i = 1, j = 0; i < length; i++)
        {
            int bit = length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
            {
                j ^= bit;
            }

            j ^= bit;
            if (i < j)
            {
                (real[i], real[j]) = (real[j], real[i]);
                (imaginary[i], imaginary[j]) = (imaginary[j], imaginary[i]);
            }
        }

        for (int span = 2; span <= length; span <<= 1)
        {
            Combine(real, imaginary, span);
        }
    }

    /// <summary>Power of each frequency bin, averaged over overlapping windows.</summary>
    public static double[] Power(ReadOnlySpan<float> samples, int window)
    {
        double[] power = new double[window / 2];
        int count = 0;
        for (int start = 0; start + window <= samples.Length; start += window / 2, count++)
        {
            double[] real = new double[window];
            double[] imaginary = new double[window];
            for (int i = 0; i < window; i++)
            {
                real[i] = samples[start + i] * (0.5 - (0.5 * Math.Cos(2 * Math.PI * i / window)));
            }

            Transform(real, imaginary);
            for (int i = 0; i < power.Length; i++)
            {
                power[i] += (real[i] * real[i]) + (imaginary[i] * imaginary[i]);
            }
        }

        for (int i = 0; i < power.Length; i++)
        {
            power[i] *= 16.0 / ((double)window * window * Math.Max(1, count));
        }

        return power;
    }

    private static void Combine(double[] real, double[] imaginary, int span)
    {
        int half = span / 2;
        double step = -2 * Math.PI / span;
        for (int k = 0; k < half; k++)
        {
            (double sin, double cos) = Math.SinCos(step * k);
            for (int p = k; p < real.Length; p += span)
            {
                int q = p + half;
                double x = (real[q] * cos) - (imaginary[q] * sin);
                double y = (real[q] * sin) + (imaginary[q] * cos);
                real[q] = real[p] - x;
                imaginary[q] = imaginary[p] - y;
                real[p] += x;
                imaginary[p] += y;
            }
        }
    }
}
