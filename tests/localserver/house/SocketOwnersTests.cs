using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Tovan.LocalServer.Tests;

/// <summary>The servers are for one user of the machine, however much another one knows.</summary>
public sealed class SocketOwnersTests
{
    /// <summary>In the order in which a program can let go of its connection: not yet, in peace, and so that nothing is left of it.</summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData(5, false)]
    [InlineData(0, false)]
    public void Whoever_has_cut_the_connection_is_a_stranger(int? lingerSeconds, bool isOwn)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux tells who is at the other end.");
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        using TcpClient client = new();
        client.Connect((IPEndPoint)listener.LocalEndpoint);
        using Socket server = listener.AcceptSocket();
        if (lingerSeconds is { } seconds)
        {
            client.LingerState = new LingerOption(true, seconds);
            client.Close();
        }

        Assert.Equal(isOwn, SocketOwners.IsOwn(server.RemoteEndPoint, server.LocalEndPoint));
        Assert.Equal(isOwn ? Environment.ProcessId : SocketOwners.Unknown, SocketOwners.Find(server.RemoteEndPoint, server.LocalEndPoint));
    }

    [Fact]
    public void Another_user_of_the_machine_is_not_heard_at_any_door()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux tells who is at the other end.");
        Assert.SkipUnless(Environment.IsPrivilegedProcess && File.Exists("/usr/bin/setpriv"), "Only root can knock as somebody else, by way of 'setpriv'.");
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        int http = new Uri(servers.HttpAddress).Port;
        foreach (int port in (int[])[http, servers.LobbyAddress.Port, servers.MatchAddress.Port])
        {
            // The body never comes: a stranger must not be waited for either. The shell says when it was cut off.
            const string call = @"POST /pictures/x_1_me HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 9\r\n\r\n";
            string knock = $"exec 3<>/dev/tcp/127.0.0.1/{port} && printf '{call}' >&3; timeout 60 cat <&3; echo end $?";
            using Process stranger = Process.Start(new ProcessStartInfo("/usr/bin/setpriv", ["--reuid=65534", "--regid=65534", "--clear-groups", "bash", "-c", knock])
            {
                WorkingDirectory = "/",
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            string heard = stranger.StandardOutput.ReadToEnd();
            Assert.DoesNotContain("end 124", heard);
            Assert.Contains("end", heard);
            Assert.Equal(port == http, heard.StartsWith("HTTP/1.1 403", StringComparison.Ordinal));
        }

        player.OpenLobby();
    }
}
