namespace Tovan.LocalServer;

/// <summary>What the makers of the game tell everybody at the moment. Each part counts only while it is on.</summary>
internal sealed record LobbyNews(Notice Notice, Questions Questions, Offer Offer);
