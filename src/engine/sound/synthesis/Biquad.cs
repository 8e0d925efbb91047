using System.Runtime.CompilerServices;

namespace Tovan.Engine.Sound;

/// <summary>A second-order filter. SPEED: a struct of plain fields, it runs for every sample.</summary>
public struct Biquad
{
    private const double Flat = 0.7071;

    private float _b0;
    private float _b1;
    private float _b2;
    private float _a1;
    private float _a2;
    private float _z1;
    private float _z2;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Run(float x)
    {
        float y = (_b0 * x) + _z1;
        _z1 = (_b1 * x) - (_a1 * y) + _z2;
        _z2 = (_b2 * x) - (_a2 * y);
        return y;
    }

    public void LowPass(double hz, double q = Flat)
    {
        (double cos, double alpha) = Prepare(hz, q);
        Set((1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public void HighPass(double hz, double q = Flat)
    {
        (double cos, double alpha) = Prepare(hz, q);
        Set((1 + cos) / 2, -(1 + cos), (1 + cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public void BandPass(double hz, double q)
    {
        (double cos, double alpha) = Prepare(hz, q);
        Set(alpha, 0, -alpha, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public void Peak(double hz, double q, double decibels)
    {
        (double cos, double alpha) = Prepare(hz, q);
        double gain = Math.Pow(10, decibels / 40);
        Set(1 + (alpha * gain), -2 * cos, 1 - (alpha * gain), 1 + (alpha / gain), -2 * cos, 1 - (alpha / gain));
    }

    /// <summary>Any filter by its coefficients, the first of the lower line being 1.</summary>
    public void Set(double b0, double b1, double b2, double a0, double a1, double a2)
    {
        _b0 = (float)(b0 / a0);
        _b1 = (float)(b1 / a0);
        _b2 = (float)(b2 / a0);
        _a1 = (float)(a1 / a0);
        _a2 = (float)(a2 / a0);
    }

    private static (double Cos, double Alpha) Prepare(double hz, double q)
    {
        double turn = 2 * Math.PI * Math.Clamp(hz, 5, Wave.Rate * 0.49) / Wave.Rate;
        return (Math.Cos(turn), Math.Sin(turn) / (2 * q));
    }
}
