namespace Tovan.LocalServer;

/// <summary>What the servers answer a game.</summary>
/// <param name="HttpAddress">What the path of an HTTP call is appended to.</param>
/// <param name="OffersUpdatesOnly">Older servers offer all content that they have installed, and do not say this.</param>
/// <param name="NewNumbers">Each player's number by the one that he had in the game's old home; none when nothing was taken from there.</param>
public sealed record Welcome(string Build, string HttpAddress, Dictionary<int, int>? NewNumbers, bool OffersUpdatesOnly = false);
