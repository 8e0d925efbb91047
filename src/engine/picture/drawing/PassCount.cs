namespace Tovan.Engine.Picture;

/// <summary>What one pass took.</summary>
public readonly record struct PassCount(int DrawCalls, int Triangles, double Milliseconds);
