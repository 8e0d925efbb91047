using Tovan.Engine.Maths;

namespace Tovan.Engine.Motion;

/// <summary>The formulas behind <see cref="Ease"/>.</summary>
public static class Easing
{
    /// <summary>The share of the way at a share of the time; 0 at 0 and 1 at 1.</summary>
    public static float Apply(Ease ease, float time)
    {
        float t = MathEx.Clamp01(time);
        return ease switch
        {
            Ease.Linear => t,
            Ease.CubicIn => t * t * t,
            Ease.QuintIn => t * t * t * t * t,
            Ease.CircularIn => 1 - MathF.Sqrt(1 - (t * t)),
            Ease.CircularOut => MathF.Sqrt(1 - ((t - 1) * (t - 1))),
            Ease.ElasticOut => t is 0 or 1 ? t : 1 + (MathF.Pow(2, -10 * t) * MathF.Sin(((t * 10) - 0.75f) * MathF.Tau / 3)),
            _ => t * (2 - t),
        };
    }
}
