using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One matter that free roam's display shows.</summary>
internal abstract class RoamSection(GameFreeRoamPanel panel) : ILifetime
{
    /// <summary>Ends with the display.</summary>
    public CancellationToken DestroyToken => Panel.DestroyToken;

    protected GameFreeRoamPanel Panel { get; } = panel;

    /// <summary>The player leads, follows, or drives for himself from now on.</summary>
    public virtual void SetRole(FormationRole role)
    {
    }

    public virtual void OnUpdate(float dt)
    {
    }
}
