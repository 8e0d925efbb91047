namespace Tovan.LocalServer;

/// <summary>Where the running servers listen, and which process they are.</summary>
internal sealed record ServerPorts(int ProcessId, int Http, int Lobby, int Match);
