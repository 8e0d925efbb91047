namespace Tovan.Vantorra.GamePlay;

/// <summary>The server has taken the player's challenge.</summary>
public readonly record struct GamingLocalRequestPkSuccess;
