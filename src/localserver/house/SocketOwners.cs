using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Tovan.LocalServer;

/// <summary>Tells whose program has the other end of a connection. Only Linux is asked; elsewhere the sign-in alone counts.</summary>
internal static class SocketOwners
{
    public const int Unknown = 0;

    private const int SocketLevel = 1;
    private const int PeerCredentials = 17;
    private const string NobodysSocket = "0";

    /// <summary>One for each kind of address. A system without the newer kind has no table of it.</summary>
    private static readonly string[] s_tables = [.. new[] { "/proc/net/tcp", "/proc/net/tcp6" }.Where(File.Exists)];

    /// <summary>The system's table is read piece by piece: sockets that come and go meanwhile can hide another one.</summary>
    private const int Looks = 3;

    /// <summary>The question for every call and every connection: is one of this user's own processes at the other end?</summary>
    /// <remarks>Whoever has cut the connection in the meantime is not found, and a stranger: he would hear no answer anyway.</remarks>
    public static bool IsOwn(EndPoint? client, EndPoint? server) => !OperatingSystem.IsLinux() || FindOwn(client, server) is not null;

    /// <summary>The id of this user's process that has connected from <paramref name="client"/>.</summary>
    public static int Find(EndPoint? client, EndPoint? server) => FindOwn(client, server) is not { } socket
        ? Unknown

        // Whoever signs in has mostly just been started.
        : Directory.EnumerateDirectories("/proc")
            .Select(static folder => int.TryParse(Path.GetFileName(folder), NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : 0)
            .OrderDescending()
            .FirstOrDefault(id => id > 0 && Has(id, socket));

    /// <summary>Quicker than to find it.</summary>
    public static bool IsOf(int process, EndPoint? client, EndPoint? server) =>
        process == Unknown || (FindOwn(client, server) is { } socket && Has(process, socket));

    /// <summary>The id of the process that listens where this local socket is connected to.</summary>
    public static int ListenerOf(Socket socket)
    {
        if (!OperatingSystem.IsLinux())
        {
            return Unknown;
        }

        Span<byte> credentials = stackalloc byte[3 * sizeof(int)];
        socket.GetRawSocketOption(SocketLevel, PeerCredentials, credentials);
        return BitConverter.ToInt32(credentials);
    }

    /// <summary>Somebody has stopped the process, and it waits to be let go on.</summary>
    public static bool IsFrozen(int process)
    {
        try
        {
            // The state follows the program's name, which may hold anything.
            return process != Unknown && File.ReadAllText($"/proc/{process}/stat") is var state && state[state.LastIndexOf(')') + 2] is 'T' or 't';
        }
        catch (IOException)
        {
            return false;
        }
    }

    private static bool Has(int process, string socket)
    {
        try
        {
            return Directory.EnumerateFileSystemEntries($"/proc/{process}/fd").Any(file => new FileInfo(file).LinkTarget == socket);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false; // Ended, or somebody else's.
        }
    }

    /// <summary>The name of the client's socket; none unless both ends are the same user's.</summary>
    private static string? FindOwn(EndPoint? client, EndPoint? server)
    {
        if (!OperatingSystem.IsLinux() || client is not IPEndPoint from || server is not IPEndPoint to)
        {
            return null;
        }

        (string near, string far) = (NameOf(from), NameOf(to));
        for (int look = 0; look < Looks; look++)
        {
            if (LookUp(near, far) is { } socket)
            {
                return socket;
            }
        }

        return null;
    }

    /// <summary>Both ends stand in the table, each with its user.</summary>
    private static string? LookUp(string near, string far)
    {
        string? socket = null, clientUser = null, serverUser = null;
        foreach (string row in s_tables.SelectMany(File.ReadLines))
        {
            // number, own address, other address, state, queues, timer, retransmits, user, timeout, inode
            string[] fields = row.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (fields[1].EndsWith(near, StringComparison.Ordinal) && fields[2].EndsWith(far, StringComparison.Ordinal))
            {
                (socket, clientUser) = (fields[9], fields[7]);
            }
            else if (fields[1].EndsWith(far, StringComparison.Ordinal) && fields[2].EndsWith(near, StringComparison.Ordinal))
            {
                serverUser = fields[7];
            }
        }

        // A socket that its program has let go of stays there for a while, as nobody's: the system calls that 0, and its user root.
        return socket is not (null or NobodysSocket) && clientUser == serverUser ? $"socket:[{socket}]" : null;
    }

    /// <summary>As the table writes it; an address of the newer kind ends with the older one that it stands for.</summary>
    private static string NameOf(IPEndPoint end) => $"{BitConverter.ToUInt32(end.Address.MapToIPv4().GetAddressBytes()):X8}:{end.Port:X4}";
}
