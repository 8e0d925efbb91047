namespace Tovan.Generator;

/// <summary>Something of a layout that its class holds in a property.</summary>
internal sealed record Bound(string Type, string Property, string Name);
