namespace Tovan.Engine;

/// <summary>The place of an interface element: a rectangle tied to its parent's by anchors.</summary>
public sealed partial class RectTransform : Transform;
