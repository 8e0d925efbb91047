namespace Tovan.Vantorra.Car;

/// <summary>One swing up, a smaller one through 0, and a long way back.</summary>
public sealed class OnceOscillationRegressionFunc : CurveBase
{
    /// <summary>Where the tail has come down to a hundredth.</summary>
    private const float TailSeconds = 4.6051702f;

    private readonly float _scale;
    private readonly float _a;
    private readonly float _b;
    private readonly float _shiftX;
    private readonly float _shiftY;
    private readonly float _start;
    private readonly float _junction;

    /// <param name="extremumX">Seconds from the highest to the lowest point.</param>
    /// <param name="extremumY">Height between the two.</param>
    /// <param name="intersectionSlope">Per second, where the tail begins.</param>
    public OnceOscillationRegressionFunc(float extremumX, float extremumY, float intersectionSlope, float scalingFactor, DebugData data)
        : base(data)
    {
        if (!(intersectionSlope > 0) || !(extremumX > 0) || !(extremumY > 0) || !float.IsFinite(scalingFactor))
        {
            return;
        }

        // A cubic with its lowest point at 0 …
        _scale = scalingFactor;
        _a = 2 * extremumY / (extremumX * extremumX * extremumX);
        _b = 3 * extremumY / (extremumX * extremumX);

        // … moved so that it meets -exp(-x) where both rise alike.
        float joint = -MathF.Log(intersectionSlope);
        float slopeAt = (MathF.Sqrt((_b * _b) + (3 * _a * intersectionSlope)) - _b) / (3 * _a);
        _shiftX = joint - slopeAt;
        _shiftY = -intersectionSlope - (((_a * slopeAt) + _b) * slopeAt * slopeAt);
        double a = _a, b = _b, x = _shiftX, y = _shiftY;
        double[]? crossings = ArtTool.CubicEquationWithOneVariable(a, b - (3 * a * x), (3 * a * x * x) - (2 * b * x), (b * x * x) - (a * x * x * x) + y);
        if (crossings is null)
        {
            return;
        }

        _start = (float)crossings.Min();
        _junction = joint - _start;
        timeUpperLimit = TailSeconds - _start;
    }

    protected override float ValueAt(float time, float deltaTime)
    {
        float x = time + _start;
        float u = x - _shiftX;
        return _scale * (time < _junction ? _shiftY + (((_a * u) + _b) * u * u) : -MathF.Exp(-x));
    }
}
