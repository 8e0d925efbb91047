using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Goes to one side and comes back.</summary>
public sealed class OffsetRegressionFunc : CurveBase
{
    /// <summary>The curve ends where it has come as near as this to 0.</summary>
    private const float DESTROY_VALUEMAX = 0.01f;

    private readonly float _a;
    private readonly float _n;
    private CurveSharp _sharp;

    /// <param name="firstOffsetMax">The peak.</param>
    /// <param name="initialVelocity">Per second, with the sign of the peak.</param>
    public OffsetRegressionFunc(float firstOffsetMax, float initialVelocity, float fastCurveShrinkageCoefficient, DebugData data)
        : this(new Vector2(firstOffsetMax, firstOffsetMax * MathF.E / initialVelocity), fastCurveShrinkageCoefficient, data)
    {
    }

    /// <param name="xt">The peak and the second at which it comes.</param>
    public OffsetRegressionFunc(Vector2 xt, float fastCurveShrinkageCoefficient, DebugData data)
        : base(data)
    {
        if (!(xt.Y > 0) || !float.IsFinite(xt.Y) || xt.X == 0 || !float.IsFinite(xt.X))
        {
            return;
        }

        _a = xt.X * MathF.E;
        _n = xt.Y;
        _sharp = new CurveSharp(fastCurveShrinkageCoefficient, _n);
        timeUpperLimit = FindEnd(_a, _n);
    }

    protected override float ValueAt(float time, float deltaTime) => _a * (time / _n) * MathF.Exp(-time / _n) * _sharp.GetValue(deltaTime);

    private static float FindEnd(float a, float n)
    {
        // Each step goes outward; a curve that is flat already ends where it starts to look.
        float time = 3;
        for (int i = 0; i < 100 && MathF.Abs(a * time * MathF.Exp(-time)) > DESTROY_VALUEMAX; i++)
        {
            time -= time / (1 - time);
        }

        return time * n;
    }
}
