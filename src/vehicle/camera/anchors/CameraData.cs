namespace Tovan.Vantorra.Car;

/// <summary>What one kind of view wants to know besides its place.</summary>
public abstract class CameraData;
