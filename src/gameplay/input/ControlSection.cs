using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One group of the player's buttons. It ends with the panel.</summary>
internal abstract class ControlSection(GameInputControllerPanel panel) : ILifetime
{
    public CancellationToken DestroyToken => Panel.DestroyToken;

    protected GameInputControllerPanel Panel { get; } = panel;

    /// <summary>Each frame while the panel shows.</summary>
    public virtual void OnUpdate(float dt)
    {
    }

    /// <summary>SPEED: most frames change nothing.</summary>
    protected static void Show(Component part, bool isShown)
    {
        if (part.SceneObject.ActiveSelf != isShown)
        {
            part.SceneObject.SetActive(isShown);
        }
    }
}
