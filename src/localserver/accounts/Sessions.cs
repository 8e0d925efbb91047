using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;

namespace Tovan.LocalServer;

/// <summary>Who is signed in. A new sign-in ends the one before it.</summary>
internal sealed class Sessions
{
    private readonly Dictionary<int, string> _sids = [];

    public string Open(int uid) => _sids[uid] = RandomNumberGenerator.GetHexString(32, lowercase: true);

    public bool IsSignedIn(int uid) => _sids.ContainsKey(uid);

    public bool IsValid(int uid, [NotNullWhen(true)] string? sid) => sid is not null && _sids.GetValueOrDefault(uid) == sid;
}
