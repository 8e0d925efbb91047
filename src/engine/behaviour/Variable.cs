namespace Tovan.Engine.Behaviour;

/// <summary>A value of a <see cref="Blackboard"/>, whatever its type.</summary>
internal abstract class Variable
{
    public abstract object? Boxed { get; }
}

/// <summary>A value of a <see cref="Blackboard"/>.</summary>
internal sealed class Variable<T> : Variable
{
    public T Value { get; set; } = default!;

    public override object? Boxed => Value;
}
