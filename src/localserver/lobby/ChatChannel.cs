using Chat;

namespace Tovan.LocalServer;

/// <summary>The latest lines of one conversation, oldest first.</summary>
/// <param name="lines">What was said before.</param>
internal sealed class ChatChannel(params IEnumerable<ChatMsg> lines)
{
    private const int KeptLines = 100;

    private readonly Queue<ChatMsg> _lines = new(lines);
    private int _lastSeq = lines.LastOrDefault()?.SeqId ?? 0;

    public IEnumerable<ChatMsg> Lines => _lines;

    /// <summary>Author, time and number are the server's to say.</summary>
    public ChatMsg Add(int author, ChatMsg line)
    {
        ForgetWrongDates();
        line.Uid = author;
        line.TimestampMs = World.DateMs;
        line.SeqId = ++_lastSeq;
        _lines.Enqueue(line);
        if (_lines.Count > KeptLines)
        {
            _lines.Dequeue();
        }

        return line;
    }

    public IEnumerable<ChatMsg> After(long timeMs)
    {
        ForgetWrongDates();
        return _lines.Where(line => line.TimestampMs > timeMs);
    }

    /// <summary>What was said while the machine's clock was ahead: nothing new would ever come after it.</summary>
    private void ForgetWrongDates()
    {
        foreach (ChatMsg line in _lines)
        {
            line.TimestampMs = Math.Min(line.TimestampMs, World.DateMs);
        }
    }
}
