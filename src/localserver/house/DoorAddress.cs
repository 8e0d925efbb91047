using System.Net.Sockets;
using System.Text;

namespace Tovan.LocalServer;

/// <summary>By which a program finds the servers' door. The system takes short paths only, so a long one is entered by way of a link, which is gone afterwards.</summary>
internal sealed class DoorAddress : IDisposable
{
    /// <summary>Bytes; some systems take a few more.</summary>
    private const int LongestPath = 100;

    private readonly string? _detour;

    public DoorAddress(string door)
    {
        if (!OperatingSystem.IsWindows() && IsTooLong(door))
        {
            // Nobody else can guess its name, or make it lead elsewhere.
            string name = Path.Combine("vantorra-" + Path.GetRandomFileName(), "home", Path.GetFileName(door));
            string shortcut = Path.Combine(Path.GetTempPath(), name);
            shortcut = IsTooLong(shortcut) ? Path.Combine("/tmp", name) : shortcut;
            string link = Path.GetDirectoryName(shortcut)!;
            _detour = Path.GetDirectoryName(link)!;
            Engine.PrivateStorage.CreateFolder(_detour);
            File.CreateSymbolicLink(link, Path.GetDirectoryName(door)!);
            door = shortcut;
        }

        EndPoint = new UnixDomainSocketEndPoint(door);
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
