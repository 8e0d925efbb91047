using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Who is signed in. A new sign-in ends the one before it.</summary>
internal sealed class Sessions(Accounts accounts)
{
    /// <summary>The process that signed in as each player, since these servers began.</summary>
    private readonly Dictionary<int, int> _programs = [];

    public string Open(Account account, int program)
    {
        _programs[account.Extra.Uid] = program;
        string sid = RandomNumberGenerator.GetHexString(32, lowercase: true);
        account.Session = Hash(sid);
        accounts.Keep(account);
        return sid;
    }

    /// <summary>Its process, as far as the system tells.</summary>
    public int ProgramOf(int uid) => _programs.GetValueOrDefault(uid, Caller.Unknown);

    /// <summary>For whoever signed in before these servers began, and has shown his session.</summary>
    public void Recognise(int uid, int program) => _programs.TryAdd(uid, program);

    /// <summary>A connection names no more than a number, which anybody can know: it must come from the program that signed in with it.</summary>
    public bool IsSignedIn(int uid, Peer peer) => _programs.TryGetValue(uid, out int program) && (program == Caller.Unknown || program == peer.Program);

    public bool IsValid(int uid, [NotNullWhen(true)] string? sid) => sid is not null && accounts.Find(uid)?.Session == Hash(sid);

    private static string Hash(string sid) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(sid)));
}
