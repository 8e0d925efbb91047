namespace Tovan.Vantorra.Car;

/// <summary>The opposite of <see cref="HideInInspectorIf"/>.</summary>
public sealed class ShowInInspectorIf(string propertyToCheck) : HideInInspectorIf(propertyToCheck, false);
