namespace Vantorra.Logic.Tutorial;

/// <summary>A lesson was not mastered.</summary>
public readonly record struct TutorialStepFailed(ITutorialStepController StepController);
