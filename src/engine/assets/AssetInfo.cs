namespace Tovan.Engine;

/// <summary>What a package tells of an asset without loading it.</summary>
public sealed record AssetInfo(string AssetPath, string Address, Type AssetType);
