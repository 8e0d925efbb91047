namespace Tovan.LocalServer;

/// <summary>Questions on a page in the browser, and the coins that each player gets once for going there. New questions have a new number.</summary>
internal sealed record Questions(bool IsOn, int Id, string Address, int Coins);
