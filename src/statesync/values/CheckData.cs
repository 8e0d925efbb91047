namespace Tovan.StateSync;

/// <summary>One mirrored field: the value, the one before its latest change, and who wants to hear of it.</summary>
/// <remarks>Writing calls nobody. <see cref="Check"/> reports all writes since the last check as one change.</remarks>
public sealed class CheckData<T> : ICheckData<T> where T : struct
{
    private T _lastValue;
    private T _value;
    private bool _dirty;
    private Action<T, T>? _onValueChange;

    public CheckData()
    {
    }

    public CheckData(T value)
    {
        _value = value;
        _lastValue = value;
    }

    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
            {
                return;
            }

            _dirty = true;
            _lastValue = _value;
            _value = value;
        }
    }

    public static implicit operator T(CheckData<T> cell) => cell._value;

    public static bool operator ==(CheckData<T> cell, T value) => EqualityComparer<T>.Default.Equals(cell._value, value);

    public static bool operator !=(CheckData<T> cell, T value) => !(cell == value);

    /// <summary>The callback gets the previous and the current value.</summary>
    public void RegisterEvent(Action<T, T> callback) => _onValueChange += callback;

    public void RemoveEvent(Action<T, T> callback) => _onValueChange -= callback;

    /// <summary>Drops every callback; value and change mark stay.</summary>
    public void Clear() => _onValueChange = null;

    public bool Check()
    {
        if (!_dirty)
        {
            return false;
        }

        _dirty = false;
        _onValueChange?.Invoke(_lastValue, _value);
        return true;
    }

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    public override string ToString() => _value.ToString()!;
}
