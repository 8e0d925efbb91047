namespace Vantorra.Logic.Tutorial;

/// <summary>The player is at a car pack. Told anew in each step.</summary>
public readonly record struct EnterCarPackArea(int packCarId, TutorialCarPack pack, bool canPick, float distance);
