using System.Diagnostics;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Who takes the driving lessons. Their games have no line to the lobby meanwhile, so they seem to be gone, but they come back.</summary>
internal sealed class Learners(Sessions sessions)
{
    /// <summary>Where nothing tells that a game has ended, nobody waits for ever.</summary>
    private const long LongestMs = 30 * 60_000;

    private readonly Dictionary<int, long> _sinceMs = [];

    public void Add(int uid) => _sinceMs.TryAdd(uid, World.NowMs);

    public void Remove(int uid) => _sinceMs.Remove(uid);

    public bool Contains(int uid)
    {
        if (!_sinceMs.TryGetValue(uid, out long sinceMs))
        {
            return false;
        }

        if (World.NowMs - sinceMs < LongestMs && IsRunning(sessions.ProgramOf(uid)))
        {
            return true;
        }

        _sinceMs.Remove(uid);
        return false;
    }

    private static bool IsRunning(int program)
    {
        if (program == Caller.Unknown)
        {
            return true;
        }

        try
        {
            using Process game = Process.GetProcessById(program);
            return !game.HasExited;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }
}
