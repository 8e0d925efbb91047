using System.Net.Sockets;
using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Where games come in. Each stays connected for as long as it runs, so the servers know when the last one has gone, however it ended.</summary>
/// <remarks>Both sides speak in lines: a <see cref="Greeting"/> and its <see cref="Welcome"/>, later an empty one now and then, which is answered with another.</remarks>
internal sealed class Door : IDisposable
{
    private readonly Lock _gate = new();
    private readonly Socket _listener;
    private readonly string _path;
    private readonly Func<Greeting, Task<Welcome>> _welcome;
    private int _guests;
    private double _emptySince = Clock.RealTime;
    private bool _isClosed;

    public Door(string path, Func<Greeting, Task<Welcome>> welcome)
    {
        (_path, _welcome, _listener) = (path, welcome, PrivateLines.ListenAt(path));
        _ = PrivateLines.AcceptAsync(_listener, game => _ = ServeAsync(game));
    }

    /// <summary>A game of another version came while nobody else was there: it gets servers of its own.</summary>
    public bool IsClosed
    {
        get
        {
            lock (_gate)
            {
                return _isClosed;
            }
        }
    }

    /// <summary>Closes unless somebody is there or has been lately. Whoever comes at this very moment finds nobody, and starts new servers.</summary>
    public bool TryClose(double graceSeconds)
    {
        lock (_gate)
        {
            if (!_isClosed && _guests == 0 && Clock.RealTime - _emptySince >= graceSeconds)
            {
                Close();
            }

            return _isClosed;
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            Close();
        }
    }

    private void Close()
    {
        if (!_isClosed)
        {
            _isClosed = true;
            _listener.Dispose();

            // Those that follow replace it where that is not allowed now.
            SafeFile.Try(() => File.Delete(_path));
        }
    }

    private async Task ServeAsync(Socket game)
    {
        using NetworkStream stream = new(game, ownsSocket: true);
        lock (_gate)
        {
            if (_isClosed)
            {
                return;
            }

            _guests++;
        }

        try
        {
            using StreamReader reader = new(stream);
            while (await reader.ReadLineAsync().ConfigureAwait(false) is { } line)
            {
                string answer = "";
                if (line != "")
                {
                    Greeting greeting = Json.Read<Greeting>(line)!;
                    if (MakesWayFor(greeting))
                    {
                        return;
                    }

                    answer = Json.Write(await _welcome(greeting).ConfigureAwait(false));
                }

                await stream.WriteAsync(System.Text.Encoding.UTF8.GetBytes(answer + "\n")).ConfigureAwait(false);
            }
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException)
        {
            // The game is gone.
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            lock (_gate)
            {
                _guests--;
                _emptySince = Clock.RealTime;
            }
        }
    }

    /// <summary>While others play here, another version has to do with these servers: the messages are the same.</summary>
    private bool MakesWayFor(Greeting greeting)
    {
        lock (_gate)
        {
            if (greeting.Build != Greeting.ThisBuild && _guests == 1)
            {
                Close();
            }

            return _isClosed;
        }
    }
}
