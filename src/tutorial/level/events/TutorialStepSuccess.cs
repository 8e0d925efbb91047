namespace Vantorra.Logic.Tutorial;

/// <summary>A lesson was mastered.</summary>
public readonly record struct TutorialStepSuccess(ITutorialStepController StepController);
