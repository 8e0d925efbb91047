using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Tovan.LocalServer;

/// <summary>Who is at the other end of a private line, as the system noted it when the line was opened. Only Linux is asked; elsewhere the folder and the sign-in alone count.</summary>
/// <param name="Process">Its id; <see cref="Unknown"/> where the system does not tell.</param>
/// <param name="IsOwn">It is this user's.</param>
internal readonly record struct Caller(int Process, bool IsOwn)
{
    public const int Unknown = 0;

    private const int SocketLevel = 1;
    private const int PeerCredentials = 17;

    /// <summary>Somebody has stopped the process, and it waits to be let go on.</summary>
    public bool IsFrozen
    {
        get
        {
            try
            {
                // The state follows the program's name, which may hold anything.
                return Process != Unknown && File.ReadAllText($"/proc/{Process}/stat") is var state && state[state.LastIndexOf(')') + 2] is 'T' or 't';
            }
            catch (IOException)
            {
                return false;
            }
        }
    }

    public static Caller Of(Socket line)
    {
        if (!OperatingSystem.IsLinux())
        {
            return new Caller(Unknown, IsOwn: true);
        }

        // Process, user and group.
        Span<int> credentials = stackalloc int[3];
        line.GetRawSocketOption(SocketLevel, PeerCredentials, MemoryMarshal.AsBytes(credentials));
        return new Caller(credentials[0], IsOwn: credentials[1] == geteuid());
    }

    [DllImport("libc")]
    private static extern int geteuid();
}
