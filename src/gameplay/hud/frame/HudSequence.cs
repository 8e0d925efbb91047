using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Something that is told in several steps, one story at a time. It ends when the display is hidden.</summary>
internal sealed class HudSequence(MatchHud hud)
{
    private CancellationTokenSource? _running;

    public bool IsRunning => _running is not null;

    /// <summary>Ends the story before, if one is still being told.</summary>
    public void Start(Func<CancellationToken, GameTask> steps)
    {
        Stop();
        Run(steps, _running = CancellationTokenSource.CreateLinkedTokenSource(hud.Panel.DisableToken)).Forget();
    }

    /// <returns>Whether there was anything to stop.</returns>
    public bool Stop()
    {
        if (_running is not { } running)
        {
            return false;
        }

        _running = null;
        running.Cancel();
        return true;
    }

    private async GameTask Run(Func<CancellationToken, GameTask> steps, CancellationTokenSource source)
    {
        try
        {
            await steps(source.Token);
        }
        finally
        {
            if (_running == source)
            {
                _running = null;
            }

            source.Dispose();
        }
    }
}
