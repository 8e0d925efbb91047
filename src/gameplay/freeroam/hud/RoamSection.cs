using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One matter that free roam's display shows, with the part of the layout that belongs to it.</summary>
internal abstract class RoamSection(GameFreeRoamPanel panel, string path) : ILifetime
{
    /// <summary>Ends with the display.</summary>
    public CancellationToken DestroyToken => Panel.DestroyToken;

    protected GameFreeRoamPanel Panel { get; } = panel;

    protected RectTransform Root { get; } = panel.Find(path);

    /// <summary>The player leads, follows, or drives for himself from now on.</summary>
    public virtual void SetRole(FormationRole role)
    {
    }

    public virtual void OnUpdate(float dt)
    {
    }

    /// <exception cref="InvalidOperationException">The layout lacks it.</exception>
    protected T Find<T>(string child) where T : class =>
        (Root.Find(child) ?? Root.FindChildByName(child))?.GetComponent<T>() ?? throw new InvalidOperationException($"'{path}' has no '{child}'.");

    protected SceneObject Find(string child) => Find<RectTransform>(child).SceneObject;
}
