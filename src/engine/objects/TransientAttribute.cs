namespace Tovan.Engine;

/// <summary>A public field or property that is no content: neither layouts set it nor clones copy it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TransientAttribute : Attribute;
