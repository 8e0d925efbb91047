using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Swings to and fro like a spring, less each time.</summary>
public sealed class OscillationRegressionFunc : CurveBase
{
    /// <summary>The curve ends at a crossing of 0 that it passes slower than this, per second.</summary>
    private const float DESTROY_SPEEDMAX = 0.01f;

    private readonly float _a;
    private readonly float _b;
    private readonly float _n;
    private CurveSharp _sharp;

    /// <param name="oscillationNum">The more, the longer it swings.</param>
    /// <param name="firstOffsetMax">The first and largest swing.</param>
    /// <param name="initialVelocity">Per second, with the sign of the first swing.</param>
    public OscillationRegressionFunc(uint oscillationNum, float firstOffsetMax, float initialVelocity, float fastCurveShrinkageCoefficient, DebugData data)
        : this(oscillationNum, new Vector2(firstOffsetMax, TimeOfPeak(oscillationNum, firstOffsetMax, initialVelocity)), fastCurveShrinkageCoefficient, data)
    {
    }

    /// <param name="xt">The first swing and the second at which it is widest.</param>
    public OscillationRegressionFunc(uint oscillationNum, Vector2 xt, float fastCurveShrinkageCoefficient, DebugData data)
        : base(data)
    {
        if (oscillationNum == 0 || !(xt.Y > 0) || !float.IsFinite(xt.Y) || xt.X == 0 || !float.IsFinite(xt.X))
        {
            return;
        }

        _b = 1f / oscillationNum;
        float peak = MathF.Atan(oscillationNum);
        _a = xt.X * Swell(_b, peak);
        _n = xt.Y / peak;
        _sharp = new CurveSharp(fastCurveShrinkageCoefficient, xt.Y);
        int half = 1;
        while (MathF.Abs(_a / _n) * MathF.Exp(-_b * half * MathF.PI) >= DESTROY_SPEEDMAX)
        {
            half++;
        }

        timeUpperLimit = half * MathF.PI * _n;
    }

    protected override float ValueAt(float time, float deltaTime) => _a * MathF.Sin(time / _n) * MathF.Exp(-_b * time / _n) * _sharp.GetValue(deltaTime);

    private static float TimeOfPeak(uint swings, float height, float speed)
    {
        float peak = MathF.Atan(swings);
        return height * Swell(1f / swings, peak) / speed * peak;
    }

    /// <summary>By how much the sine must be higher so that the damped one reaches its height.</summary>
    private static float Swell(float damping, float peak) => MathF.Exp(damping * peak) / MathF.Sin(peak);
}
