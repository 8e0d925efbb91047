using Tovan.Engine.Drawing;

namespace Tovan.Engine;

/// <summary>Whoever closes the game is rid of it, also when a frame or the way out hangs.</summary>
internal sealed class LastResort : IDisposable
{
    /// <summary>A busy machine takes a second or two.</summary>
    private static readonly TimeSpan s_longestEnd = TimeSpan.FromSeconds(10);

    private static readonly TimeSpan s_beat = TimeSpan.FromSeconds(1);

    private readonly Timer _end = new(static _ => EndAtOnce());
    private readonly ManualResetEventSlim _isOver = new();
    private readonly Thread? _listening;
    private int _frames;

    public LastResort()
    {
        if (CloseListener.Open() is { } cross)
        {
            _listening = new Thread(() => Listen(cross)) { IsBackground = true, Name = "Cross" };
            _listening.Start();
        }
    }

    public void NoteFrame() => Volatile.Write(ref _frames, _frames + 1);

    /// <summary>The game should end: in order, or else after a while without it.</summary>
    public void Begin()
    {
        DataFolder.Leave();
        _end.Change(s_longestEnd, Timeout.InfiniteTimeSpan);
    }

    /// <summary>The window is about to go.</summary>
    public void StopListening()
    {
        _isOver.Set();
        _listening?.Join();
    }

    public void Dispose()
    {
        StopListening();
        _end.Dispose();
        _isOver.Dispose();
    }

    /// <summary>The settings are still written.</summary>
    private static void EndAtOnce()
    {
        Log.Error("The game does not end in order, and is ended.");
        Environment.Exit(1);
    }

    private void Listen(CloseListener cross)
    {
        int seen = -1;
        while (!_isOver.Wait(s_beat))
        {
            int frames = Volatile.Read(ref _frames);
            if (frames == seen && cross.Take())
            {
                App.Quit();
                Begin();
                return;
            }

            seen = frames;
        }
    }
}
