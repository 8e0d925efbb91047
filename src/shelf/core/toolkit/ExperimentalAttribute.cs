namespace SceneToolkit;

/// <summary>Says that something is still being tried out.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class ExperimentalAttribute : Attribute;
