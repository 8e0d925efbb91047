namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>An opponent on the small map.</summary>
public sealed class EnemyPlayerMinimapItemManager : OtherPlayerMapItemBase
{
    public override void Init() => EnemyLooks.Find(_items, ItemAt, "OtherPlayerMinimapItem");

    protected override void OnEnabled() => TellCar(isShown: true);

    protected override void OnDisabled() => TellCar(isShown: false);
}
