namespace Vantorra.Logic.Tutorial;

/// <summary>That rival is too far away again.</summary>
public readonly record struct TutorialPlayerExitPkArea(ICarPlayer target);
