using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A word in the middle of the picture: it comes, plays its motion, and goes.</summary>
internal sealed class HudBanner(MatchHud hud, string path)
{
    private const float SecondsWithoutMotion = 2;

    private readonly Animator _animator = hud.Find<Animator>(path);
    private int _shows;

    public Transform Root => _animator.Transform;

    public bool IsVisible => _animator.SceneObject.ActiveSelf;

    public T Find<T>(string child) where T : class =>
        Root.Find(child)?.GetComponent<T>() ?? throw new InvalidOperationException($"'{path}' has no '{child}'.");

    /// <summary>Ends when the banner is gone. When it is called again meanwhile, the motion begins anew and the last call takes it away.</summary>
    public async GameTask WaitForAnimatorEnd(CancellationToken token = default)
    {
        if (!hud.IsShown)
        {
            return;
        }

        Hide();
        Show();
        float seconds = _animator.CurrentLength;
        seconds = seconds > 0 ? seconds : SecondsWithoutMotion;
        hud.KeepSkyFree(seconds);
        await HideAfter(seconds, token.CanBeCanceled ? token : hud.Panel.DestroyToken);
    }

    /// <summary>Leaves it there.</summary>
    public void Show()
    {
        _shows++;
        _animator.SetActive(true);
    }

    public void Hide()
    {
        _shows++;
        _animator.SetActive(false);
    }

    public void SetBool(string parameter, bool value) => _animator.SetBool(parameter, value);

    /// <summary>Plays the motion that takes it away.</summary>
    public GameTask Close(string state)
    {
        _animator.Play(state);
        return HideAfter(_animator.CurrentLength, hud.Panel.DestroyToken);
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
