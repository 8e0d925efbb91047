/*
 * OnEnter shows the pack and a guide line to it; then either the pick event or the player's car
 * leaving the trigger volume ends the lesson. Both call OnExit before they send the result, so
 * whoever hears it finds the lesson put away.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Vantorra.Logic.Tutorial;

/// <summary>Take a car out of its pack. Its own trigger volume is how far the player may stray.</summary>
public sealed class TutorialStep07Controller : Component, ITutorialStepController
{
    public TutorialCarPack CarPack = null!;

    /// <summary>
    /// The handlers are there whether the lesson is on or not; this lets them act only between
    /// OnEnter and OnExit.
    /// </summary>
    private bool playing;

    public void OnEnter()
    {
        playing = true;
        CarPack.SceneObject.SetActive(true);
        Core.Event.Invoke(new TutorialStepStart(this));
        TutorialGameManager.Singleton.ShowGuideLine(CarPack.Transform);
    }

    public void OnExit()
    {
        TutorialGameManager.Singleton.HideGuideLine();
        CarPack.SceneObject.SetActive(false);
        playing = false;
    }

    /// <summary>
    /// Lays the trigger volume around the pack; without a pack it stays where it is.
    /// </summary>
    public void AutoPos() => Transform.Position = CarPack ? CarPack.Transform.Position : Transform.Position;

    protected override void OnCreated()
    {
        CarPack.SceneObject.SetActive(false);
        this.Listen<TutorialCarPackPicked>(OnCarPackPicked);
    }

    protected override void OnTriggerExited(Collider other)
    {
        // Leaving during a reset is no failure, and other colliders than the body of the player's
        // car do not count.
        if (playing && TutorialGameManager.Singleton is { IsResetting: false } level && level.IsPlayerCarBodyCollider(other))
        {
            OnExit();
            Core.Event.Invoke(new TutorialMessage("ExitCarPackLimitArea"));
            Core.Event.Invoke(new TutorialStepFailed(this));
        }
    }

    private void OnCarPackPicked(TutorialCarPackPicked picked)
    {
        if (playing && picked.carPack == CarPack)
        {
            OnExit();
            Core.Event.Invoke(new TutorialStepSuccess(this));
        }
    }
}
