namespace Tovan.Engine;

/// <summary>A plain class or struct that is part of its component's content: each clone gets a copy of its own.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class ContentRecordAttribute : Attribute;
