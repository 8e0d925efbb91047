/*
 * Turns the result of its conditions into the active state of its element. OnValueChanged switches
 * at once in Instant mode or without a CanvasGroup; otherwise it starts Fade, which moves the
 * alpha frame by frame and sets the final state at the end. The running routine is kept in _fade
 * so that a newer change replaces it.
 */
using System.Collections;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace QaviBind;

/// <summary>Shows or hides its element, at once or with a fade.</summary>
public sealed class UIDataBindActive : UIDataBindBool
{
    private Routine? _fade;

    public UITransitionModeEnum TransitionMode { get; set; }

    /// <summary>Seconds.</summary>
    public float TransitionTime { get; set; } = 0.1f;

    public CanvasGroup? CanvasGroup { get; set; }

    protected override void OnValueChanged()
    {
        bool result = GetResult();
        if (!CanvasGroup)
        {
            CanvasGroup = GetComponent<CanvasGroup>();
        }

        if (TransitionMode == UITransitionModeEnum.Instant || !CanvasGroup)
        {
            SceneObject.SetActive(result);
            return;
        }

        // The object must be active for a fade to be seen, even when the fade ends in hiding it.
        SceneObject.SetActive(true);
        // Still inactive here means that a parent is hidden, so the state is set without a fade.
        if (!SceneObject.ActiveInHierarchy)
        {
            SceneObject.SetActive(result);
            return;
        }

        StopRoutine(_fade);
        _fade = StartRoutine(Fade(CanvasGroup, result));
    }

    private IEnumerator Fade(CanvasGroup group, bool result)
    {
        // Starting from the present alpha lets an interrupted fade turn round without a jump.
        float start = group.Alpha;
        for (float left = TransitionTime; left > 0;)
        {
            yield return null;
            left -= Clock.DeltaTime;
            // With 0.1 seconds in all and a first frame of 0.04, left is 0.06 and the factor 0.4,
            // so a fade from 0 to 1 stands at 0.4.
            group.Alpha = MathEx.Lerp(start, result ? 1 : 0, 1 - (left / TransitionTime));
        }

        group.SceneObject.SetActive(result);
    }
}
