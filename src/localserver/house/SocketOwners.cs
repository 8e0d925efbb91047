using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Tovan.LocalServer;

/// <summary>Tells which program of this machine has the other end of a connection. Only Linux is asked; elsewhere it stays unknown.</summary>
internal static class SocketOwners
{
    public const int Unknown = 0;

    /// <summary>A program of another user of this machine.</summary>
    public const int Stranger = -1;

    private const int SocketLevel = 1;
    private const int PeerCredentials = 17;

    /// <summary>The id of the process that has connected from <paramref name="client"/>.</summary>
    public static int Find(EndPoint? client, EndPoint? server)
    {
        if (FindSocket(client, server) is not { } socket)
        {
            return Unknown;
        }

        if (socket.IsStrangers)
        {
            return Stranger;
        }

        // Whoever signs in has mostly just been started.
        return Directory.EnumerateDirectories("/proc")
            .Select(static folder => int.TryParse(Path.GetFileName(folder), NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : 0)
            .OrderDescending()
            .FirstOrDefault(id => id > 0 && Has(id, socket.Name));
    }

    /// <summary>Quicker than to find it.</summary>
    public static bool IsOf(int process, EndPoint? client, EndPoint? server) =>
        process == Unknown || (FindSocket(client, server) is { IsStrangers: false } socket && Has(process, socket.Name));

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

    /// <summary>Both ends stand in the system's table, each with its user.</summary>
    private static (string Name, bool IsStrangers)? FindSocket(EndPoint? client, EndPoint? server)
    {
        if (!OperatingSystem.IsLinux() || client is not IPEndPoint from || server is not IPEndPoint to)
        {
            return null;
        }

        (string near, string far) = (NameOf(from), NameOf(to));
        string? name = null, clientUser = null, serverUser = null;
        foreach (string row in File.ReadLines("/proc/net/tcp").Concat(File.ReadLines("/proc/net/tcp6")))
        {
            // number, own address, other address, state, queues, timer, retransmits, user, timeout, inode
            string[] fields = row.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (fields[1].EndsWith(near, StringComparison.Ordinal) && fields[2].EndsWith(far, StringComparison.Ordinal))
            {
                (name, clientUser) = ($"socket:[{fields[9]}]", fields[7]);
            }
            else if (fields[1].EndsWith(far, StringComparison.Ordinal) && fields[2].EndsWith(near, StringComparison.Ordinal))
            {
                serverUser = fields[7];
            }
        }

        return name is null ? null : (name, clientUser != serverUser);
    }

    /// <summary>As the table writes it; an address of the newer kind ends with the older one that it stands for.</summary>
    private static string NameOf(IPEndPoint end) => $"{BitConverter.ToUInt32(end.Address.MapToIPv4().GetAddressBytes()):X8}:{end.Port:X4}";
}
