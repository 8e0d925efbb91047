namespace Tovan.Core;

/// <summary>Names a class that declares events, so that their arguments can be checked. It stands beside the feature that raises them.</summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class EventTableAttribute(Type table) : Attribute
{
    public Type Table { get; } = table;
}
