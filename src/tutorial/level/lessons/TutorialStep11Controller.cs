/*
 * OnEnter gives the level manager the two circles, the time and the damage, fills up the player's
 * health and leads him to the centre trigger. The lesson then ends by event: TutorialHealthZero
 * means failure, and a TutorialMessage with the trigger's enterName means success. Both handlers
 * call OnExit before they send the result. The two poison objects are hidden on creation and serve
 * only as measures of place and size.
 */
using Tovan.Core;
using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>The storm closes in: be in its middle before it has taken all health.</summary>
public sealed class TutorialStep11Controller : Component, ITutorialStepController
{
    /// <summary>Seconds.</summary>
    public float duration = 30;

    /// <summary>Health a second.</summary>
    public float damage = 10;

    /// <summary>The circle at first: as wide as this object's x scale.</summary>
    public SceneObject poison1 = null!;

    /// <summary>The circle at the end.</summary>
    public SceneObject poison2 = null!;

    /// <summary>Who comes here is safe.</summary>
    public TutorialEventTrigger _poisionCenterTrigger = null!;

    /// <summary>
    /// Lets the handlers, which listen from creation on, act only during the lesson. OnExit clears
    /// it first, so a round gives one result at most.
    /// </summary>
    private bool _isOn;

    private static TutorialGameManager Level => TutorialGameManager.Singleton;

    public void OnEnter()
    {
        _isOn = true;
        // The x scale is a width and the storm takes radii, hence the half: a scale of 200 gives a
        // radius of 100.
        Level.EnablePoison(
            poison1.Transform.Position, poison2.Transform.Position, poison1.Transform.LocalScale.X * 0.5f, poison2.Transform.LocalScale.X * 0.5f, duration, damage);
        Level.Player.SetHealth(Level.Player.maxHealth);
        _poisionCenterTrigger.SceneObject.SetActive(true);
        Level.ShowGuideLine(_poisionCenterTrigger.Transform);
        Core.Event.Invoke(new TutorialStepStart(this));
    }

    public void OnExit()
    {
        _isOn = false;
        _poisionCenterTrigger.SceneObject.SetActive(false);
        Level.HideGuideLine();
        Level.DisablePoison();
        // What the storm took is given back, however the lesson ended.
        Level.Player.SetHealth(Level.Player.maxHealth);
    }

    protected override void OnCreated()
    {
        poison1.SetActive(false);
        poison2.SetActive(false);
        _poisionCenterTrigger.SceneObject.SetActive(false);
        this.Listen<TutorialHealthZero>(OnHealthZero);
        this.Listen<TutorialMessage>(OnTutorialMessage);
    }

    private void OnHealthZero(TutorialHealthZero _)
    {
        if (_isOn)
        {
            OnExit();
            Core.Event.Invoke(new TutorialStepFailed(this));
            // This comes back to OnTutorialMessage below, which ignores it because OnExit has
            // already cleared _isOn.
            Core.Event.Invoke(new TutorialMessage("HealthZero"));
        }
    }

    private void OnTutorialMessage(TutorialMessage message)
    {
        if (_isOn && message.msg == _poisionCenterTrigger.enterName)
        {
            OnExit();
            Core.Event.Invoke(new TutorialStepSuccess(this));
        }
    }
}
