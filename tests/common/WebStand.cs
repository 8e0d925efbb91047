using System.Net;
using System.Net.Sockets;

namespace Tovan.Tests;

/// <summary>A web server of somebody else, or what stands between the game and its own.</summary>
public static class WebStand
{
    private const int PortTries = 20;

    /// <summary>Listens on a free port of this machine.</summary>
    public static (HttpListener Listener, string Address) Open()
    {
        for (int tries = 1; ; tries++)
        {
            string address = $"http://{IPAddress.Loopback}:{FreePort()}";
            HttpListener listener = new();
            listener.Prefixes.Add(address + "/");
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (tries < PortTries)
            {
                // Somebody took the free port in the meantime.
            }
        }
    }

    /// <summary>This kind of listener cannot choose one itself.</summary>
    private static int FreePort()
    {
        using TcpListener probe = new(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
