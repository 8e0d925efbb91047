using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Tovan.LocalServer;

/// <summary>Who is signed in. A new sign-in ends the one before it.</summary>
internal sealed class Sessions(Accounts accounts)
{
    public string Open(Account account)
    {
        string sid = RandomNumberGenerator.GetHexString(32, lowercase: true);
        account.Session = Hash(sid);
        accounts.Save(account);
        return sid;
    }

    public bool IsSignedIn(int uid) => accounts.Find(uid) is { Session: not "" };

    public bool IsValid(int uid, [NotNullWhen(true)] string? sid) => sid is not null && accounts.Find(uid)?.Session == Hash(sid);

    private static string Hash(string sid) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(sid)));
}
