using Tovan.Core;
using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>The first duel: a rival with a recorded drive sets off, and the player has to be at the finish before him.</summary>
public sealed class TutorialStep08Controller : Component, ITutorialStepController
{
    public TutorialAICar AICar = null!;
    public TutorialFinishingLine finishingLine = null!;

    /// <summary>Seconds that the rival is ahead.</summary>
    public float waitSecond = 3;

    /// <summary>Seconds after which the player has lost.</summary>
    public float duration = 180;

    private Lifetime? _race;

    public void OnEnter() => Race().Forget();

    public void OnExit()
    {
        TutorialGameManager.Singleton.StopPk();
        _race?.End();
        _race = null;
        AICar.Stop();
        AICar.SceneObject.SetActive(false);
        finishingLine.SceneObject.SetActive(false);
    }

    protected override void OnCreated()
    {
        AICar.SceneObject.SetActive(false);
        finishingLine.SceneObject.SetActive(false);
    }

    protected override void OnDestroyed() => _race?.End();

    private async GameTask Race()
    {
        _race?.End();
        Lifetime race = _race = new Lifetime();
        AICar.SceneObject.SetActive(true);
        AICar.Play();
        await GameTask.Delay(waitSecond, race.DestroyToken);
        Core.Event.Invoke(new TutorialStepStart(this));
        finishingLine.SceneObject.SetActive(true);
        TutorialGameManager.Singleton.StartPk(AICar, finishingLine, duration);
        race.Listen<TutorialPlayerExitPk>(OnTutorialPlayerExitPk);
    }

    private void OnTutorialPlayerExitPk(TutorialPlayerExitPk result)
    {
        OnExit();
        if (result.playerWin)
        {
            Core.Event.Invoke(new TutorialStepSuccess(this));
        }
        else
        {
            Core.Event.Invoke(new TutorialStepFailed(this));
        }
    }
}
