using Tovan.Engine.Minimap;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>A team mate on the small map: his number, and an arrow where he drives. He looks the same whatever he does.</summary>
public sealed class TeammatePlayerMinimapItemManager : OtherPlayerMapItemBase
{
    public MinimapItem[] MinimapItems { get; private set; } = [];

    public override void Init() => MinimapItems = SceneObject.GetComponentsInChildren<MinimapItem>();

    public override bool IsInPK() => true;
}
