using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Frees the notices' own names for the callback fields of <see cref="ApplicationEvent"/>.</summary>
public abstract class ApplicationNotices : Component
{
    protected sealed override void OnAppQuit() => TellQuit();

    protected sealed override void OnAppPause(bool paused) => TellPause(paused);

    protected sealed override void OnAppFocus(bool focused) => TellFocus(focused);

    protected abstract void TellQuit();

    protected abstract void TellPause(bool paused);

    protected abstract void TellFocus(bool focused);
}
