using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>A clickable element: the sound it asks for and its object.</summary>
public readonly record struct UIEventBindClickParam(string AudioName, SceneObject SceneObject);
