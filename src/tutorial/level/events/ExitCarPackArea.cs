namespace Vantorra.Logic.Tutorial;

/// <summary>The player is at no car pack any more.</summary>
public readonly record struct ExitCarPackArea();
