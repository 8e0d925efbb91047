using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Tovan.Engine;

/// <summary>Who is at the other end of a private line, as the system noted it when the line was opened. Only Linux is asked; elsewhere the folder and the sign-in alone count.</summary>
/// <param name="Process">Its id; <see cref="Unknown"/> where the system does not tell.</param>
/// <param name="User">Whose it is.</param>
/// <param name="IsOwn">It is this user's, or root's, who can do all that he can.</param>
public readonly record struct Caller(int Process, int User, bool IsOwn)
{
    public const int Unknown = 0;

    private const int Root = 0;
    private const int SocketLevel = 1;
    private const int PeerCredentials = 17;

    /// <summary>Somebody has stopped the process, and it waits to be let go on.</summary>
    public static bool IsStopped(int process)
    {
        try
        {
            // The state follows the program's name, which may hold anything.
            return OperatingSystem.IsLinux() && process != Unknown && File.ReadAllText($"/proc/{process}/stat") is var state && state[state.LastIndexOf(')') + 2] is 'T' or 't';
        }
        catch (IOException)
        {
            return false;
        }
    }

    public static Caller Of(Socket line)
    {
        if (!OperatingSystem.IsLinux())
        {
            return new Caller(Unknown, Root, IsOwn: true);
        }

        // Process, user and group.
        Span<int> credentials = stackalloc int[3];
        line.GetRawSocketOption(SocketLevel, PeerCredentials, MemoryMarshal.AsBytes(credentials));
        int user = credentials[1];
        return new Caller(credentials[0], user, IsOwn: user == Root || user == geteuid() || (geteuid() == Root && user == HostOf(line)));
    }

    /// <summary>Whoever plays as root in a user's folders, as with <c>sudo -E</c>, has to do with that user's programs.</summary>
    private static int? HostOf(Socket line)
    {
        string? path = new[] { line.LocalEndPoint, line.RemoteEndPoint }.OfType<UnixDomainSocketEndPoint>().Select(static end => end.ToString()).FirstOrDefault(static path => path.StartsWith('/'));
        return PrivateStorage.OwnerOf(Path.GetDirectoryName(path) ?? "/");
    }

    [DllImport("libc")]
    private static extern int geteuid();
}
