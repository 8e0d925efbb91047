namespace Tovan.Core;

/// <summary>When a module runs among the others: lower orders first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ModuleOrderAttribute(int order) : Attribute
{
    /// <summary>The order of a module that bears no attribute.</summary>
    internal const int Default = 100;

    public readonly int Order = order;
}
