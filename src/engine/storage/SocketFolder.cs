using System.Net.Sockets;
using System.Text;

namespace Tovan.Engine;

/// <summary>Where the sockets of a folder lie: in itself, or in a temporary one where its disk knows no sockets or its path is too long for a socket's address.</summary>
public static class SocketFolder
{
    /// <summary>The longest name that a socket may have.</summary>
    private const string LongestName = "port-00000";

    /// <summary>A file that names the temporary folder.</summary>
    private const string Signpost = "sockets";

    /// <summary>Bytes.</summary>
    private static readonly int s_longestAddress = OperatingSystem.IsMacOS() ? 103 : 107;

    /// <summary>For the one program that listens there.</summary>
    /// <exception cref="IOException">There is no place for them.</exception>
    public static string Open(string home)
    {
        if (TakesSockets(home))
        {
            File.Delete(Path.Combine(home, Signpost));
            return home;
        }

        // Programs that were killed leave theirs behind.
        string known = Find(home);
        string folder = known != home && TakesSockets(known) ? known : Make();
        SafeFile.Write(Path.Combine(home, Signpost), folder);
        return folder;
    }

    /// <summary>For whoever looks for that program.</summary>
    public static string Find(string home)
    {
        try
        {
            return File.ReadAllText(Path.Combine(home, Signpost));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return home;
        }
    }

    /// <summary>Gone when the program ends.</summary>
    /// <exception cref="IOException">There is no place for it.</exception>
    public static string Make() => DataFolder.MakeTemporary(TakesSockets, Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR"), Path.GetTempPath());

    /// <exception cref="SocketException">No socket can have such a long path.</exception>
    public static UnixDomainSocketEndPoint AddressOf(string path) => Encoding.UTF8.GetByteCount(path) <= s_longestAddress
        ? new UnixDomainSocketEndPoint(path)
        : throw new SocketException((int)SocketError.HostUnreachable, $"{path} is too long for a socket.");

    private static bool TakesSockets(string folder)
    {
        if (PrivateStorage.IsOfAnother(folder))
        {
            return false;
        }

        string path = Path.Combine(folder, LongestName);
        try
        {
            File.Delete(path);
            using Socket probe = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
            probe.Bind(AddressOf(path));
            return true;
        }
        catch (Exception error) when (error is SocketException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
        finally
        {
            // Some disks keep an empty file although they refuse the socket.
            SafeFile.Try(() => File.Delete(path));
        }
    }
}
