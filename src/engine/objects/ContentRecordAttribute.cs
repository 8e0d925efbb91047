namespace Tovan.Engine;

/// <summary>A plain class that is part of its component's content: each clone gets a copy of its own.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ContentRecordAttribute : Attribute;
