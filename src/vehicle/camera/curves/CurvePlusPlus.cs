using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Joggles to and fro about 0, each time by chance a little more or less.</summary>
public sealed class CurvePlusPlus
{
    private Vector2 _range;
    private float _legSeconds;
    private float _speed;
    private float _target;

    public CurvePlusPlus()
    {
    }

    /// <param name="frequency">Seconds from one side to the other.</param>
    /// <param name="range_Y">The smallest and the largest swing.</param>
    public CurvePlusPlus(float frequency, Vector2 range_Y) => (_legSeconds, _range) = (frequency, range_Y);

    public string? type { get; set; }

    /// <summary>Comes to rest at 0.</summary>
    public bool IsStop { get; set; }

    /// <summary>Shown instead.</summary>
    public float? shortCircuit { get; set; }

    public bool IsOn { get; set; }

    public float OffsetValue { get; private set; }

    public void OnClear() => OffsetValue = 0;

    /// <summary>Signs and order do not matter.</summary>
    public void Set_F_Range(float f, Vector2 range)
    {
        range = Vector2.Abs(range);
        _legSeconds = MathF.Abs(f);
        _range = new Vector2(MathF.Min(range.X, range.Y), MathF.Max(range.X, range.Y));
    }

    /// <summary>Once a frame.</summary>
    public float GetValueY(float deltaTime)
    {
        if (!IsOn || shortCircuit is not null || !(_legSeconds > 0.001f))
        {
            return IsOn ? shortCircuit ?? 0 : 0;
        }

        if (OffsetValue == 0 && _target == 0)
        {
            if (IsStop)
            {
                return 0;
            }

            BeginLeg();
        }

        // A leg without speed is never over.
        for (float left = (_target - OffsetValue) / _speed; left < deltaTime; left = (_target - OffsetValue) / _speed)
        {
            deltaTime -= MathF.Max(left, 0);
            OffsetValue = _target;
            BeginLeg();
        }

        return OffsetValue += _speed * deltaTime;
    }

    private void BeginLeg()
    {
        float swing = RandomSource.Shared.Range(_range.X, _range.Y);
        _target = IsStop ? 0 : OffsetValue > 0 ? -swing : swing;
        _speed = (_target - OffsetValue) / _legSeconds;
    }
}
