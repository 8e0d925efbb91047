namespace Tovan.Network;

/// <summary>What the threads of a connection tell the main thread.</summary>
public readonly record struct ConnectionEvent(ConnectionEventType EventType, string EventMessage);

/// <summary>A connection opens once and fails once, or fails without having opened.</summary>
public enum ConnectionEventType
{
    OnOpen = 0,
    OnError = 2,
}
