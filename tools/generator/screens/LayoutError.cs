namespace Tovan.Generator;

/// <summary>A slip in a layout; the build shows it with file and line.</summary>
internal sealed class LayoutError(Place place, string text) : Exception($"{place.File}({place.Line}): error LAYOUT1: {text}");
