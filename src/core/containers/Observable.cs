namespace Tovan.Core;

/// <summary>A value that tells when it changes.</summary>
/// <remarks>A mutable struct: keep it in a plain field. In a readonly field or behind a property every change would go to a copy.</remarks>
public struct Observable<T>
{
    public Action? OnChanged;
    public Action<T>? OnChangedTo;
    public Action<T, T>? OnChangedFromTo;
    private T _value;

    public T Value
    {
        readonly get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
            {
                return;
            }

            T old = _value;
            _value = value;
            OnChanged?.Invoke();
            OnChangedTo?.Invoke(_value);
            OnChangedFromTo?.Invoke(old, _value);
        }
    }

    public static implicit operator T(Observable<T> observable) => observable._value;
}
