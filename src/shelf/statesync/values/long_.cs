namespace Tovan.StateSync;

/// <summary>A long whole number that tells its listeners when it changes. A copy keeps the listeners its source had.</summary>
public struct long_
{
    private long _value;

    public event Action<long, long>? onChanged;

    public static implicit operator long(long_ observed) => observed._value;

    public void Set(long value)
    {
        if (_value != value)
        {
            long old = _value;
            _value = value;
            onChanged?.Invoke(old, value);
        }
    }

    public void Bind(Action<long, long> action) => onChanged += action;

    public void Unbind(Action<long, long> action) => onChanged -= action;
}
