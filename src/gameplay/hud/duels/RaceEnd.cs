using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Somebody has arrived: the seconds that are left for the others.</summary>
internal sealed class RaceEnd
{
    private readonly RectTransform PK_TeamPKEndCountDown;
    private readonly Text _number;

    public RaceEnd(MatchHud hud)
    {
        (PK_TeamPKEndCountDown, _number) = (hud.Parts.TeamPKEndCountDown, hud.Parts.RaceEndSeconds);
        Voices.Add(PK_TeamPKEndCountDown, VoiceKind.Board);
    }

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
