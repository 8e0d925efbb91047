using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.Versioning;
using Head;
using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.LocalServer.Tests;

/// <summary>The servers are for one user of the machine, however much another one knows.</summary>
[UnsupportedOSPlatform("windows")]
public sealed class StrangersTests : IDisposable
{
    private const UnixFileMode Everybody = (UnixFileMode)0b111_111_111;

    /// <summary>Connects, says what it reads and shows what it hears, in its first line why it was not let in.</summary>
    private const string Knock = "use IO::Socket::UNIX; my $s = IO::Socket::UNIX->new(Peer => shift) or print(\"$!\\n\"), exit; print $s <STDIN>; sysread($s, my $heard, 9999); print $heard;";

    private static readonly string[] s_stranger = ["/usr/bin/setpriv", "--reuid=65534", "--regid=65534", "--clear-groups"];

    private readonly LocalServers _servers = QuickServers.Start();

    private IPEndPoint[] Doors => [IPEndPoint.Parse(new Uri(_servers.HttpAddress).Authority), _servers.LobbyAddress, _servers.MatchAddress];

    /// <summary>Servers that go on would turn the clock of those in other tests.</summary>
    public void Dispose() => _servers.Dispose();

    /// <summary>He cannot come to the doors; and if the folder did not keep him out, nobody would listen to him.</summary>
    [Fact]
    public void Another_user_of_the_machine_is_not_heard_at_any_door()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess && File.Exists("/usr/bin/setpriv"), "Only root can knock as somebody else, by way of 'setpriv'.");
        byte[] call = "GET /content/game.version HTTP/1.1\r\nHost: a\r\nConnection: close\r\n\r\n"u8.ToArray();
        Assert.StartsWith("HTTP/1.1 200", Hear(PathOf(Doors[0]), call));
        foreach (IPEndPoint door in Doors)
        {
            Assert.Equal("Permission denied\n", Hear(PathOf(door), call, s_stranger));
        }

        string[] way = [.. Parents(PrivateLines.Folder)];
        UnixFileMode[] rights = [.. way.Select(File.GetUnixFileMode)];
        try
        {
            foreach (string place in way.Concat(Doors.Select(PathOf)))
            {
                File.SetUnixFileMode(place, Everybody);
            }

            foreach (IPEndPoint door in Doors)
            {
                Assert.Equal("", Hear(PathOf(door), call, s_stranger));
            }
        }
        finally
        {
            for (int i = 0; i < way.Length; i++)
            {
                File.SetUnixFileMode(way[i], rights[i]);
            }
        }
    }

    /// <summary>In a folder that its owner has opened: a greeting could bring in accounts and updates, and a false door would hear who the players are.</summary>
    [Fact]
    public void Another_user_neither_greets_the_servers_nor_passes_for_them()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess && File.Exists("/usr/bin/setpriv"), "Only root can act as somebody else, by way of 'setpriv'.");
        string folder = Directory.CreateTempSubdirectory("open").FullName;
        foreach (string place in Parents(folder))
        {
            File.SetUnixFileMode(place, Everybody);
        }

        string path = Path.Combine(folder, "door");
        byte[] greeting = System.Text.Encoding.UTF8.GetBytes(Json.Write(new Greeting(Greeting.ThisBuild, "", folder)) + "\n");
        using (new Door(path, static _ => Task.FromResult(new Welcome("", "", null))))
        {
            File.SetUnixFileMode(path, Everybody);
            Assert.NotEqual("", Hear(path, greeting));
            Assert.Equal("", Hear(path, greeting, s_stranger));
        }

        const string listen = "use IO::Socket::UNIX; my $s = IO::Socket::UNIX->new(Local => shift, Listen => 1); print \"\\n\"; sleep 60;";
        using Process impostor = Process.Start(new ProcessStartInfo(s_stranger[0], [.. s_stranger[1..], "/usr/bin/perl", "-e", "$| = 1; " + listen, path]) { WorkingDirectory = "/", RedirectStandardOutput = true })!;
        impostor.StandardOutput.ReadLine();
        SocketException refusal = Assert.Throws<SocketException>(() => PrivateLines.Enter(path, patienceMs: 1_000));
        Assert.Equal(SocketError.AccessDenied, refusal.SocketErrorCode);
        impostor.Kill();
    }

    /// <summary>Anybody can know the number of a player.</summary>
    [Fact]
    public void Another_program_cannot_speak_for_a_player_who_signed_in()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux tells who is at the other end.");
        using WirePeer player = new(_servers, "device-1");
        player.SignIn();
        player.OpenLobby();
        byte[] bind = PacketFrame.Write(
            new ReqHead { Uid = player.Uid, Command = SessionOperations.Bind.Command, Type = SessionOperations.Bind.Type, Seq = 1 },
            SessionOperations.Bind.WrapRequest(new SessionBindReq()));
        foreach (IPEndPoint server in Doors[1..])
        {
            Assert.Equal(FrameState.Whole, PacketFrame.Read(System.Text.Encoding.Latin1.GetBytes(Hear(PathOf(server), bind)), out ReadOnlySpan<byte> head, out _, out _));
            Assert.Equal(401, RspHead.Parser.ParseFrom(head).Code);
        }
    }

    private static string PathOf(IPEndPoint door) => Path.Combine(PrivateLines.Folder, $"port-{door.Port}");

    private static IEnumerable<string> Parents(string folder)
    {
        for (string? place = folder; place is not null && place != "/" && place != "/tmp"; place = Path.GetDirectoryName(place))
        {
            yield return place;
        }
    }

    /// <param name="as">What starts the other program; none for this user.</param>
    private static string Hear(string door, byte[] said, params string[] @as)
    {
        string[] command = [.. @as, "/usr/bin/perl", "-e", Knock, door];
        using Process other = Process.Start(new ProcessStartInfo(command[0], command[1..])
        {
            WorkingDirectory = "/",
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            StandardOutputEncoding = System.Text.Encoding.Latin1,
        })!;
        try
        {
            other.StandardInput.BaseStream.Write(said);
            other.StandardInput.Close();
        }
        catch (IOException)
        {
            // Who is refused may have ended before he heard a word; what he says of it is still there.
        }

        return other.StandardOutput.ReadToEnd();
    }
}
