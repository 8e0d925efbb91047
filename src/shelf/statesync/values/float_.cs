namespace Tovan.StateSync;

/// <summary>A number that tells its listeners when it changes. A copy keeps the listeners its source had.</summary>
public struct float_
{
    public const double TOLERANCE = 1e-9;

    private float _value;

    public event Action<float, float>? onChanged;

    public static implicit operator float(float_ observed) => observed._value;

    public void Set(float value)
    {
        if (Math.Abs(_value - value) > TOLERANCE)
        {
            float old = _value;
            _value = value;
            onChanged?.Invoke(old, value);
        }
    }

    public void Bind(Action<float, float> action) => onChanged += action;

    public void Unbind(Action<float, float> action) => onChanged -= action;
}
