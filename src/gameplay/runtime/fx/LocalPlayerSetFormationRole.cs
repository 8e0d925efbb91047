namespace Tovan.Vantorra.GamePlay;

/// <summary>What the player is in his convoy from now on.</summary>
public readonly record struct LocalPlayerSetFormationRole(FormationRole role);

public enum FormationRole
{
    None = 0,
    Teammate = 1,
    Leader = 2,
}
