using Tovan.Core.Extends;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A crate from the sky; who comes too late reads that it is empty.</summary>
public sealed class WaypointUI_Airdrop : WaypointUI
{
    private Text TextHasPickup = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        TextHasPickup = new WaypointAirDropParts(Transform).TextHasPickup;
    }

    protected override void OnContentUpdate(bool active, float alpha) =>
        TextHasPickup.SetActive(active && waypoint && waypoint.InteractItem is AirdropItem { HasPickup: true });
}
