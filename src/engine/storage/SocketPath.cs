using System.Net.Sockets;
using System.Text;

namespace Tovan.Engine;

/// <summary>By which a program finds a socket of the file system. The system takes short paths only, so a long one is entered by way of a link, which is gone afterwards.</summary>
public sealed class SocketPath : IDisposable
{
    /// <summary>Bytes; some systems take a few more.</summary>
    private const int LongestPath = 100;

    private readonly string? _detour;

    public SocketPath(string socket)
    {
        if (!OperatingSystem.IsWindows() && IsTooLong(socket))
        {
            // Nobody else can guess its name, or make it lead elsewhere.
            string name = Path.Combine("vantorra-" + Path.GetRandomFileName(), "home", Path.GetFileName(socket));
            string shortcut = Path.Combine(Path.GetTempPath(), name);
            shortcut = IsTooLong(shortcut) ? Path.Combine("/tmp", name) : shortcut;
            string link = Path.GetDirectoryName(shortcut)!;
            _detour = Path.GetDirectoryName(link)!;
            PrivateStorage.CreateFolder(_detour);
            File.CreateSymbolicLink(link, Path.GetDirectoryName(socket)!);
            socket = shortcut;
        }

        EndPoint = new UnixDomainSocketEndPoint(socket);
    }

    public UnixDomainSocketEndPoint EndPoint { get; }

    /// <summary>Connections stay.</summary>
    public void Dispose()
    {
        if (_detour is not null)
        {
            Directory.Delete(_detour, recursive: true);
        }
    }

    private static bool IsTooLong(string path) => Encoding.UTF8.GetByteCount(path) > LongestPath;
}
