namespace Vantorra.Logic.Tutorial;

/// <summary>The player has driven to where the lessons end.</summary>
public readonly record struct TutorialEnterAirWall(int id);
