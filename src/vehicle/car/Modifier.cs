namespace Tovan.Vantorra.Car;

/// <summary>May change a value on its way; each handler sees what the one before left.</summary>
public delegate void Modifier(ref float value);
