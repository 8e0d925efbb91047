namespace Tovan.LocalServer;

/// <summary>Players who look for a match together, or one alone.</summary>
/// <param name="Mode">Of the match.</param>
/// <param name="Room">In which they wait; none for who has asked without one.</param>
internal sealed record Party(int Mode, long SinceMs, int[] Members, LobbyRoom? Room = null);
