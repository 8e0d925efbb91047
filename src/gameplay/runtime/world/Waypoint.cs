using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Leads players to the item on the same object: it has a label on the screen wherever they look.</summary>
public sealed class Waypoint : Component
{
    [Transient]
    public InteractItem? InteractItem { get; set; }

    /// <summary>None until somebody has made it.</summary>
    [Transient]
    public RectTransform? UI { get; set; }

    /// <summary>Asks for the label, and for what it says now.</summary>
    public void UpdateWaypointUIInfo() => Core.Core.Event.Invoke(EventName.CREATE_WAYPOINT_UI, this);

    protected override void OnDestroyed() => Core.Core.Event.Invoke(EventName.DESTROY_WAYPOINT_UI, this);
}
