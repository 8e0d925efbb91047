namespace Tovan.Vantorra.DeviceInfo;

/// <summary>One choice of the graphics settings that a feature above this folder acts on.</summary>
public sealed class GraphicsChoice<T>(T value)
{
    private Action<T>? _changed;

    /// <summary>Whoever joins hears the present choice at once, so it does not matter who comes first.</summary>
    public event Action<T> Changed
    {
        add
        {
            _changed += value;
            value(Value);
        }

        remove => _changed -= value;
    }

    public T Value { get; private set; } = value;

    /// <summary>Tells everybody, also when nothing changed: an effect may have been switched otherwise meanwhile.</summary>
    internal void Set(T value)
    {
        Value = value;
        _changed?.Invoke(value);
    }
}
