using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>A team mate on the small map: his number, and an arrow where he drives. He looks the same whatever he does.</summary>
public sealed class TeammatePlayerMinimapItemManager : OtherPlayerMapItemBase
{
    private TeammatePlayerBigmapItemManager? _bigmapItemManager;

    public MinimapItem[] MinimapItems { get; private set; } = [];

    public void LinkBigMapItem(TeammatePlayerBigmapItemManager itemManager) => _bigmapItemManager = itemManager;

    public override void Init() => MinimapItems = SceneObject.GetComponentsInChildren<MinimapItem>();

    public override void SetState(EOtherPlayerMinimapItemState state)
    {
        base.SetState(state);
        if (_bigmapItemManager is { IsDestroyed: false } big)
        {
            big.SetState(state);
        }
    }

    public override bool IsInPK() => true;
}
