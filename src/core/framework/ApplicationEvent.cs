using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Passes the application's quit, pause and focus notices on to whoever hooked in.</summary>
public sealed class ApplicationEvent : ApplicationNotices
{
    [Transient] public new Action? OnAppQuit;
    [Transient] public new Action<bool>? OnAppPause;
    [Transient] public new Action<bool>? OnAppFocus;

    protected override void TellQuit() => OnAppQuit?.Invoke();

    protected override void TellPause(bool paused) => OnAppPause?.Invoke(paused);

    protected override void TellFocus(bool focused) => OnAppFocus?.Invoke(focused);
}
