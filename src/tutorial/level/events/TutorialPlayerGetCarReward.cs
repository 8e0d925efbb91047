namespace Vantorra.Logic.Tutorial;

/// <summary>The player may choose one of two cars.</summary>
public readonly record struct TutorialPlayerGetCarReward(int carId1, int carId2);
