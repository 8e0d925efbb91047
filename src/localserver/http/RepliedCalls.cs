namespace Tovan.LocalServer;

/// <summary>
/// Remembers the latest replies. A client that missed one sends the same call again: it gets the first reply, and what
/// it bought is not charged twice.
/// </summary>
internal sealed class RepliedCalls
{
    /// <summary>Far longer than a client goes on trying.</summary>
    public const long KeptMs = 5 * 60 * 1000;

    private readonly Dictionary<string, byte[]> _replies = [];
    private readonly Queue<(string Call, long RepliedMs)> _byAge = [];

    /// <summary>
    /// Time and nonce tell calls apart, and both signatures, which differ for each player and device, see to it that
    /// nobody gets another's reply. None for a call that does not say which one it is.
    /// </summary>
    public static string? Identify(string path, RequestForm form) => form["nonce"] == ""
        ? null
        : string.Join('\n', path, form["millisecond"], form["nonce"], form["sign"], form["quorl_access_token"]);

    public byte[]? Find(string? call) => call is null ? null : _replies.GetValueOrDefault(call);

    public void Add(string? call, byte[] reply, long nowMs)
    {
        while (_byAge.TryPeek(out (string Call, long RepliedMs) oldest) && nowMs - oldest.RepliedMs > KeptMs)
        {
            _replies.Remove(_byAge.Dequeue().Call);
        }

        if (call is not null && _replies.TryAdd(call, reply))
        {
            _byAge.Enqueue((call, nowMs));
        }
    }
}
