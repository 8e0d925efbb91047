namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Teams never drive in silence: when the music of a duel ends, the other goes on.</summary>
public sealed class StateRunning : GamePlay.StateRunning
{
    private static readonly string[] s_music = [ExploreMusic, "event:/BGM/finalpk_bgm", "event:/BGM/pk_bgm", "event:/BGM/win"];

    public override void DoStateUpdate(float dt)
    {
        if (Audio is not { } audio)
        {
            return;
        }

        foreach (string music in s_music)
        {
            if (audio.IsPlayingBGM(music))
            {
                return;
            }
        }

        PlayFromBeginning(ExploreMusic);
    }
}
