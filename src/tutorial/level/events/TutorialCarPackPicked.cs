namespace Vantorra.Logic.Tutorial;

/// <summary>The player has taken a car out of its pack.</summary>
public readonly record struct TutorialCarPackPicked(TutorialCarPack carPack);
