using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a battle ends for the player: first the races that are still being shown, then the result. Whoever asks for the result meanwhile gets the same one.</summary>
public abstract class BattlePlayManager : PlayManager
{
    protected BattlePlayManager()
    {
        Fates = new Fates(this);
    }

    /// <summary>What has become of whom.</summary>
    public Fates Fates { get; }

    /// <summary>A result is on its way, or shown.</summary>
    public bool IsPlayOver { get; private set; }

    /// <summary>The result is shown.</summary>
    public bool IsPlayOverAnimationFinish { get; private set; }

    /// <summary>By duel: whether its end has been shown to its end.</summary>
    public Dictionary<int, bool> HasPlayOverPKMatchInfos { get; } = [];

    public bool HasPKMatching() => HasPlayOverPKMatchInfos.ContainsValue(false);

    /// <summary>The player is back, or goes on watching: there will be another result.</summary>
    public void Revive() => IsPlayOver = IsPlayOverAnimationFinish = false;

    /// <summary>The player has nothing more to drive. He may see his place again, when nobody is left whom he could watch.</summary>
    public void ShowPlace()
    {
        ForgetShownResult();
        ShowResult(mayWatch: true).Forget();
    }

    /// <summary>Shows the end of a duel, once, and only to whom it concerns.</summary>
    /// <param name="driver">Once he is out, nobody waits for the duel any more.</param>
    protected async GameTask ShowDuelEnd(IPkData duel, PlayerModelData? driver, Action announce)
    {
        if ((duel is PKMatchInfoModelData battle && !Fates.IsHeard(battle)) || !HasPlayOverPKMatchInfos.TryAdd(duel.id, false))
        {
            return;
        }

        MatchScreens screens = new(controller);
        if (screens.IsLoading())
        {
            // The player comes back into it. That he is out he hears anyway.
            await GameTask.While(screens.IsLoading, ExitToken);
            if (driver?.IsOut() == true)
            {
                HasPlayOverPKMatchInfos[duel.id] = true;
                return;
            }
        }

        announce();
        await Fates.UntilTold(ExitToken);
        HasPlayOverPKMatchInfos[duel.id] = true;
    }

    /// <summary>Takes the wheel from the player and shows how he did.</summary>
    /// <param name="showRaceEnd">What is to be seen before.</param>
    protected async GameTask ShowResult(bool mayWatch, Func<GameTask>? showRaceEnd = null)
    {
        if (IsPlayOver)
        {
            return;
        }

        IsPlayOver = true;
        await GameTask.While(HasPKMatching, ExitToken);
        if (showRaceEnd is not null)
        {
            await showRaceEnd();
        }

        MatchScreens screens = new(controller);
        screens.HideDriving();
        screens.ShowResult(mayWatch);
        IsPlayOverAnimationFinish = true;
    }

    protected static bool IsFinalDecided(FinalDuelInfoModelData? final) => final?.State.Value >= (int)FinalState.FinalStateRunning;

    /// <summary>The match is over: shows the result, unless it is there or under way, and waits for it.</summary>
    public async GameTask EndMatch()
    {
        ForgetShownResult();
        if (!IsPlayOver)
        {
            StartEnd(DataUtils.finalDuelData);
        }

        await GameTask.Until(() => IsPlayOverAnimationFinish, ExitToken);
    }

    protected abstract void StartEnd(FinalDuelInfoModelData? final);

    /// <summary>Who was out before and went on watching sees his place again.</summary>
    private void ForgetShownResult()
    {
        if (IsPlayOverAnimationFinish && !new MatchScreens(controller).IsResultShown())
        {
            Revive();
        }
    }
}
