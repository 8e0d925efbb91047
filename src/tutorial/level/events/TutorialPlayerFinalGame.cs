namespace Vantorra.Logic.Tutorial;

/// <summary>The last race begins.</summary>
public readonly record struct TutorialPlayerFinalGame(TutorialFinishingLine finishingLine);
