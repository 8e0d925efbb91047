using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A word in the middle of the picture: it comes, plays its motion, and goes.</summary>
internal sealed class HudBanner(MatchHud hud, Animator animator)
{
    private const float SecondsWithoutMotion = 2;

    private int _shows;

    public Transform Root => animator.Transform;

    public bool IsVisible => animator.SceneObject.ActiveSelf;

    /// <summary>Ends when the banner is gone. When it is called again meanwhile, the motion begins anew and the last call takes it away.</summary>
    public async GameTask WaitForAnimatorEnd(CancellationToken token = default)
    {
        if (!hud.IsShown)
        {
            return;
        }

        Hide();
        Show();
        float seconds = animator.CurrentLength;
        seconds = seconds > 0 ? seconds : SecondsWithoutMotion;
        hud.KeepSkyFree(seconds);
        await HideAfter(seconds, token.CanBeCanceled ? token : hud.Panel.DestroyToken);
    }

    /// <summary>Leaves it there.</summary>
    public void Show()
    {
        _shows++;
        animator.SetActive(true);
    }

    public void Hide()
    {
        _shows++;
        animator.SetActive(false);
    }

    public void SetBool(string parameter, bool value) => animator.SetBool(parameter, value);

    /// <summary>Plays the motion that takes it away.</summary>
    public GameTask Close(string state)
    {
        animator.Play(state);
        return HideAfter(animator.CurrentLength, hud.Panel.DestroyToken);
    }

    /// <summary>Unless it was shown anew meanwhile.</summary>
    private async GameTask HideAfter(double seconds, CancellationToken token)
    {
        int show = _shows;
        await GameTask.Delay(seconds, token);
        if (show == _shows)
        {
            Hide();
        }
    }
}
