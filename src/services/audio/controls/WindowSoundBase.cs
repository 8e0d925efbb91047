using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Sound;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic;

/// <summary>Sounds when the window that it sits on opens and closes, also while it is switched off itself.</summary>
public abstract class WindowSoundBase : Component
{
    protected abstract string? OpenSound { get; }

    protected abstract string? CloseSound { get; }

    /// <summary>Windows inside a panel stay silent.</summary>
    protected virtual bool IsForPanelsOnly => true;

    /// <summary>The window's tabs, which have waited for it, come in.</summary>
    public void TabListEnter() => Core.Event.Invoke(UIEventName.TabListEnter);

    protected override void OnCreated()
    {
        WindowNotices.Opened += OnOpened;
        WindowNotices.Closed += OnClosed;
    }

    protected override void OnDestroyed()
    {
        WindowNotices.Opened -= OnOpened;
        WindowNotices.Closed -= OnClosed;
    }

    private void OnOpened(SceneObject owner, bool isPanel)
    {
        if (IsMine(owner, isPanel))
        {
            Sounds.Play(OpenSound);
            TabListEnter();
        }
    }

    private void OnClosed(SceneObject owner, bool isPanel)
    {
        if (IsMine(owner, isPanel))
        {
            Sounds.Play(CloseSound);
        }
    }

    private bool IsMine(SceneObject owner, bool isPanel) => owner == SceneObject && (isPanel || !IsForPanelsOnly);
}
