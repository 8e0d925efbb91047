using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;

namespace Tovan.Engine;

/// <summary>Connections that no other user of the machine can make: sockets of the file system, in a folder that only this user may enter.</summary>
/// <remarks>They pass for the ports of an address at which no network is ever asked, so whatever knows a host and a port can use them.</remarks>
public static class PrivateLines
{
    private const int MostWaiting = 512;

    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(50);
    private static readonly Lazy<string> s_ownFolder = new(SocketFolder.Make);
    private static string? s_folder;
    private static int s_lastPort;

    /// <summary>One of those that belong to the machine itself, and no program's favourite.</summary>
    public static IPAddress Address { get; } = new([127, 86, 65, 78]);

    /// <summary>Where the sockets lie: this process's own folder, again after null, unless it goes to see others in theirs.</summary>
    [AllowNull]
    public static string Folder
    {
        get => Volatile.Read(ref s_folder) ?? s_ownFolder.Value;
        set => Volatile.Write(ref s_folder, value);
    }

    public static bool IsPrivate(string webAddress) => App.IsWebAddress(webAddress, out Uri? uri) && uri.Host == Address.ToString();

    /// <param name="port">0 for one that nobody in this process has had.</param>
    /// <exception cref="IOException">The folder takes no sockets.</exception>
    public static (Socket Listener, IPEndPoint Address) Listen(int port)
    {
        port = port == 0 ? Interlocked.Increment(ref s_lastPort) : port;
        return (ListenAt(PathOf(port)), new IPEndPoint(Address, port));
    }

    /// <exception cref="IOException">The folder takes no sockets.</exception>
    public static Socket ListenAt(string path)
    {
        Socket listener = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            // Killed programs leave theirs behind.
            File.Delete(path);
            listener.Bind(SocketFolder.AddressOf(path));
            PrivateStorage.Restrict(path);
            listener.Listen(MostWaiting);
            return listener;
        }
        catch (Exception error) when (error is SocketException or UnauthorizedAccessException)
        {
            listener.Dispose();
            throw new IOException($"Nobody can listen at {path}: {error.Message}", error);
        }
    }

    /// <summary>Hands over each program of this user that comes in, until the listener is closed.</summary>
    public static async Task AcceptAsync(Socket listener, Action<Socket> serve)
    {
        bool hasTold = false;
        while (true)
        {
            try
            {
                Socket line = await listener.AcceptAsync().ConfigureAwait(false);
                if (Caller.Of(line) is { IsOwn: false } stranger)
                {
                    line.Dispose();
                    Tell($"Another user of the machine, number {stranger.User}, was not let in.");
                    continue;
                }

                serve(line);
            }
            catch (InvalidOperationException)
            {
                return; // The listener is closed.
            }
            catch (SocketException error)
            {
                // A program that gave up while it was let in; but it can also be that no more lines are to be had for a while.
                if (error.SocketErrorCode != SocketError.OperationAborted)
                {
                    Tell($"Somebody could not be let in: {error.Message}");
                    await Task.Delay(s_pause).ConfigureAwait(false);
                }
            }
        }

        // Once: whoever comes again and again must not fill the log.
        void Tell(string text)
        {
            if (!hasTold)
            {
                hasTold = true;
                Log.Warning(text);
            }
        }
    }

    /// <exception cref="SocketException">Nobody is there, or another user of the machine.</exception>
    public static Socket Enter(string path, int patienceMs)
    {
        Socket line = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified) { ReceiveTimeout = patienceMs };
        try
        {
            line.Connect(SocketFolder.AddressOf(path));
            return CheckOwn(line);
        }
        catch
        {
            line.Dispose();
            throw;
        }
    }

    /// <summary>Connects to a private line, or over the network to any other address.</summary>
    /// <exception cref="SocketException">Nobody is there.</exception>
    public static Task<Socket> ConnectAsync(IPEndPoint server, CancellationToken cancellation = default) =>
        server.Address.Equals(Address) ? EnterAsync(server.Port, cancellation) : ConnectOverNetworkAsync(server, cancellation);

    /// <summary>For web calls to this machine.</summary>
    public static async ValueTask<Stream> ConnectAsync(SocketsHttpConnectionContext call, CancellationToken cancellation)
    {
        DnsEndPoint server = call.DnsEndPoint;
        Task<Socket> socket = server.Host == Address.ToString() ? EnterAsync(server.Port, cancellation) : ConnectOverNetworkAsync(server, cancellation);
        return new NetworkStream(await socket.ConfigureAwait(false), ownsSocket: true);
    }

    private static async Task<Socket> EnterAsync(int port, CancellationToken cancellation)
    {
        Socket line = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        return CheckOwn(await ConnectAsync(line, SocketFolder.AddressOf(PathOf(port)), cancellation).ConfigureAwait(false));
    }

    /// <summary>Should the folder not keep others out, one of them could have put his socket there and hear all that players say.</summary>
    private static Socket CheckOwn(Socket line)
    {
        if (Caller.Of(line) is { IsOwn: false } stranger)
        {
            string place = $"{line.RemoteEndPoint}";
            line.Dispose();
            throw new SocketException((int)SocketError.AccessDenied, $"At {place} another user of the machine listens, number {stranger.User}.");
        }

        return line;
    }

    /// <summary>Without a delay: a request right behind a position must not wait for the position's receipt.</summary>
    private static Task<Socket> ConnectOverNetworkAsync(EndPoint server, CancellationToken cancellation) =>
        ConnectAsync(new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true }, server, cancellation);

    private static async Task<Socket> ConnectAsync(Socket socket, EndPoint server, CancellationToken cancellation)
    {
        try
        {
            await socket.ConnectAsync(server, cancellation).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private static string PathOf(int port) => Path.Combine(Folder, $"port-{port}");
}
