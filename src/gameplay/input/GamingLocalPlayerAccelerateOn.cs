namespace Tovan.Vantorra.GamePlay;

/// <summary>The player has stepped on the button for the throttle.</summary>
public readonly record struct GamingLocalPlayerAccelerateOn;
