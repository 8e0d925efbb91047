using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Marks a camera that is meant to fly freely. It has no controls yet.</summary>
public sealed class RuntimeFreeCamera : Component;
