namespace Tovan.StateSync;

/// <summary>A whole number that tells its listeners when it changes. A copy keeps the listeners its source had.</summary>
public struct int_
{
    private int _value;

    public event Action<int, int>? onChanged;

    public static implicit operator int(int_ observed) => observed._value;

    public void Set(int value)
    {
        if (_value != value)
        {
            int old = _value;
            _value = value;
            onChanged?.Invoke(old, value);
        }
    }

    public void Bind(Action<int, int> action) => onChanged += action;

    public void Unbind(Action<int, int> action) => onChanged -= action;
}
