namespace Vantorra.Logic.Tutorial;

/// <summary>Something happened on the road that the guide's table may wait for, by its name.</summary>
public readonly record struct TutorialMessage(string msg);
