namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Another player in free roam on the small map.</summary>
public sealed class FreeRoamPlayerMinimapItemManager() : FreeRoamPlayerItemManager("Minimap")
{
    protected override void OnEnabled() => TellCar(isShown: true);

    protected override void OnDisabled() => TellCar(isShown: false);
}
