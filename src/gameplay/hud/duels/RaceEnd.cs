using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Somebody has arrived: the seconds that are left for the others.</summary>
internal sealed class RaceEnd(MatchHud hud)
{
    private readonly Transform PK_TeamPKEndCountDown = hud.Parts.TeamPKEndCountDown;
    private readonly Text _number = hud.Parts.RaceEndSeconds;

    public async GameTask Count(Func<int> secondsLeft, Func<bool> isOver, CancellationToken token)
    {
        if (isOver())
        {
            return;
        }

        PK_TeamPKEndCountDown.SetActive(true);
        try
        {
            int shown = -1;
            while (!isOver())
            {
                int seconds = secondsLeft();
                if (seconds != shown)
                {
                    shown = seconds;
                    MatchCountDowns.ShowFinalCountdown(_number, seconds);
                }

                await GameTask.NextFrame(token);
            }
        }
        finally
        {
            Hide();
        }
    }

    public void Hide() => PK_TeamPKEndCountDown.SetActive(false);
}
