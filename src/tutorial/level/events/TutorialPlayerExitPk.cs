namespace Vantorra.Logic.Tutorial;

/// <summary>The player's duel is over.</summary>
public readonly record struct TutorialPlayerExitPk(ICarPlayer other, bool caceled, bool playerWin);
