using System.Globalization;

namespace Tovan.Engine.Behaviour;

/// <summary>A value of a <see cref="Blackboard"/>, whatever its type.</summary>
internal abstract class Variable
{
    /// <summary>The value as tree files write it.</summary>
    public abstract string Text { get; }
}

/// <summary>A value of a <see cref="Blackboard"/>.</summary>
internal sealed class Variable<T> : Variable
{
    private string? _text;
    private T _textOf = default!;

    public T Value { get; set; } = default!;

    /// <summary>SPEED: made when the value has changed; every driver asks in every frame.</summary>
    public override string Text
    {
        get
        {
            if (_text is null || !EqualityComparer<T>.Default.Equals(Value, _textOf))
            {
                _textOf = Value;
                _text = Convert.ToString(Value, CultureInfo.InvariantCulture) ?? "";
            }

            return _text;
        }
    }
}
