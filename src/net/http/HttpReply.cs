namespace Tovan.Network;

/// <summary>What came of a call to the HTTP API.</summary>
/// <param name="Code">200 is success; <see cref="NoReply"/> when no server has answered.</param>
/// <param name="Data">JSON of the reply's message, or of the reason for a refusal; empty when there is none.</param>
/// <param name="Message">Words for the player; without a reply they are for the log only.</param>
public readonly record struct HttpReply(int Code, string Data, string Message)
{
    public const int NoReply = -200;
}
