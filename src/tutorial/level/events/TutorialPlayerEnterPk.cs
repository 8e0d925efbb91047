namespace Vantorra.Logic.Tutorial;

/// <summary>The player's duel begins.</summary>
public readonly record struct TutorialPlayerEnterPk(ICarPlayer self, ICarPlayer other, TutorialFinishingLine finishingLine);
