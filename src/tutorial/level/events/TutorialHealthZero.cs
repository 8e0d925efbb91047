namespace Vantorra.Logic.Tutorial;

/// <summary>The storm has taken all of the player's health.</summary>
public readonly record struct TutorialHealthZero();
