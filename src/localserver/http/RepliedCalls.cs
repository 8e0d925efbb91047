namespace Tovan.LocalServer;

/// <summary>
/// Remembers the latest replies. A client that missed one sends the same call again: it gets the first reply, and what
/// it bought is not charged twice.
/// </summary>
internal sealed class RepliedCalls
{
    /// <summary>Far longer than a client goes on trying.</summary>
    public const long KeptMs = 5 * 60 * 1000;

    /// <summary>Bytes. Whoever asks for more gets his own oldest calls forgotten.</summary>
    private const long MostForProgram = 4 * 1024 * 1024;

    private readonly Dictionary<string, byte[]> _replies = [];
    private readonly Dictionary<int, Kept> _byProgram = [];

    /// <summary>
    /// Time and nonce tell calls apart, and both signatures, which differ for each player and device, see to it that
    /// nobody gets another's reply. None for a call that does not say which one it is.
    /// </summary>
    public static string? Identify(string path, RequestForm form) => form["nonce"] == ""
        ? null
        : string.Join('\n', path, form["millisecond"], form["nonce"], form["sign"], form["quorl_access_token"]);

    public byte[]? Find(string? call) => call is null ? null : _replies.GetValueOrDefault(call);

    public void Add(string? call, byte[] reply, int program, long nowMs)
    {
        if (call is null || !_replies.TryAdd(call, reply))
        {
            return;
        }

        if (!_byProgram.TryGetValue(program, out Kept? kept))
        {
            // Programs come and go.
            foreach ((int other, Kept old) in _byProgram)
            {
                Forget(old, nowMs);
                if (old.Calls.Count == 0)
                {
                    _byProgram.Remove(other);
                }
            }

            _byProgram.Add(program, kept = new Kept());
        }

        kept.Calls.Enqueue((call, nowMs));
        kept.Length += call.Length + reply.Length;
        Forget(kept, nowMs);
    }

    /// <summary>The latest always stays.</summary>
    private void Forget(Kept kept, long nowMs)
    {
        while (kept.Calls.TryPeek(out (string Call, long RepliedMs) oldest) && (nowMs - oldest.RepliedMs > KeptMs || (kept.Length > MostForProgram && kept.Calls.Count > 1)))
        {
            kept.Calls.Dequeue();
            _replies.Remove(oldest.Call, out byte[]? reply);
            kept.Length -= oldest.Call.Length + reply!.Length;
        }
    }

    private sealed class Kept
    {
        public Queue<(string Call, long RepliedMs)> Calls { get; } = [];

        public long Length { get; set; }
    }
}
