namespace Vantorra.Logic.Tutorial;

/// <summary>Whether the player could challenge his rival now.</summary>
public readonly record struct TutorialCheckInPKDistance(bool canPK);
