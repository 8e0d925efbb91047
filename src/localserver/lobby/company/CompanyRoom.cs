namespace Tovan.LocalServer;

/// <summary>A room in which computer players sit, for others to join.</summary>
/// <param name="Mode">One of the custom rooms.</param>
/// <param name="Guests">The first one is the owner.</param>
internal sealed record CompanyRoom(string Name, string Password, int Mode, int Places, int TeamSize, int[] Guests);
