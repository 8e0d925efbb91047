using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>Moves matching and matches on at a steady beat.</summary>
internal sealed class Heart : IDisposable
{
    private readonly PeriodicTimer _timer;
    private readonly Task _beats;

    public Heart(World world, TimeSpan beat, params Action<long>[] steps)
    {
        _timer = new PeriodicTimer(beat);
        _beats = BeatAsync(world, steps);
    }

    /// <summary>A beat that is under way is awaited: it would still move the clock of servers that come next.</summary>
    public void Dispose()
    {
        _timer.Dispose();
        _beats.Wait();
    }

    private async Task BeatAsync(World world, Action<long>[] steps)
    {
        while (await _timer.WaitForNextTickAsync().ConfigureAwait(false))
        {
            lock (world.Gate)
            {
                foreach (Action<long> step in steps)
                {
                    try
                    {
                        step(World.NowMs);
                    }
                    catch (Exception error)
                    {
                        // One broken match must not stop the clock of the others.
                        Log.Exception(error);
                    }
                }
            }
        }
    }
}
