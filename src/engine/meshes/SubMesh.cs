namespace Tovan.Engine.Picture;

/// <summary>A run of a mesh's indices that has a material of its own.</summary>
public readonly record struct SubMesh(int FirstIndex, int IndexCount);
