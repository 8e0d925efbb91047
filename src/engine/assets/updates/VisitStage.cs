namespace Tovan.Engine;

/// <summary>How far the player has come since the start of the game.</summary>
public enum VisitStage
{
    Begun,

    /// <summary>He can do without help.</summary>
    InHall,

    /// <summary>To where he drives.</summary>
    OnTheWay,
    Driving,
}
