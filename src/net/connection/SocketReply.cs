namespace Tovan.Vantorra.Network;

/// <summary>How one request ended.</summary>
/// <param name="Code">200 is success, 408 means that no reply came.</param>
/// <param name="Error">The server's words for a refusal; empty when it said none.</param>
/// <param name="Body">None when what came could not be read; empty when nothing came.</param>
/// <param name="Message">The body's part that belongs to the request; none when it is missing.</param>
public readonly record struct SocketReply<TBody, TMessage>(bool Success, int Code, string Error, TBody? Body, TMessage? Message)
    where TBody : class
    where TMessage : class;
