namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One kind of stunt and what it has brought.</summary>
public readonly record struct ScoreDetailItemData(string Name, int Score);
