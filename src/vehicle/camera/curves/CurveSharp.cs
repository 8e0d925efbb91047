namespace Tovan.Vantorra.Car;

/// <summary>Lets a curve shrink faster once it has passed its peak.</summary>
/// <param name="k">The larger, the slower; 0 leaves the curve alone.</param>
/// <param name="inflectionTime">Seconds until the peak.</param>
internal struct CurveSharp(float k, float inflectionTime)
{
    private float _timer;

    public float GetValue(float deltaTime)
    {
        if (k <= 0 || inflectionTime <= 0)
        {
            return 1;
        }

        _timer += deltaTime;
        return _timer < inflectionTime ? 1 : k / (k + _timer - inflectionTime);
    }
}
