namespace Tovan.LocalServer;

/// <summary>How much a caller must show for an operation.</summary>
internal enum HttpAccess
{
    /// <summary>The salt only: the program asks while it starts, before it has read its key.</summary>
    Start,

    /// <summary>The game's key too.</summary>
    Game,

    /// <summary>And a player who is signed in.</summary>
    Player,
}
