namespace Vantorra.Logic.Tutorial;

/// <summary>A rival has come near enough for a duel.</summary>
public readonly record struct TutorialPlayerEnterPkArea(ICarPlayer target);
