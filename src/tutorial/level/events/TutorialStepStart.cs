namespace Vantorra.Logic.Tutorial;

/// <summary>A lesson has begun.</summary>
public readonly record struct TutorialStepStart(ITutorialStepController StepController);
