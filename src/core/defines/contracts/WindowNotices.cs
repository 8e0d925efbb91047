using Tovan.Engine;

namespace Vantorra.Logic;

/// <summary>Where sounds hear that a window opens or closes: the object that carries it, and whether it is a panel of its own.</summary>
public static class WindowNotices
{
    public static event Action<SceneObject, bool>? Opened;

    public static event Action<SceneObject, bool>? Closed;

    public static void TellOpened(SceneObject owner, bool isPanel) => Opened?.Invoke(owner, isPanel);

    public static void TellClosed(SceneObject owner, bool isPanel) => Closed?.Invoke(owner, isPanel);
}
