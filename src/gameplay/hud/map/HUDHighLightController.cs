using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Frames around parts of the display, for hints that speak of them.</summary>
public sealed class HUDHighLightController : Component
{
    private SceneObject? _rewardFrame;
    private MinimapView _minimap = null!;

    /// <summary>That of the display in use; none outside a match.</summary>
    public static HUDHighLightController? Current =>
        PanelMgr.Inst.GetPanelInfo(Team.PlayManager.Ins is null ? PanelName.GameHUDPanel : MatchScreens.GameHUDTeamPanel)?.UIBasePanel is { } panel && panel.OwnerGameObject
            ? panel.OwnerGameObject.GetComponent<HUDHighLightController>()
            : null;

    internal MatchHud? Hud { get; set; }

    [Transient]
    public Image TimeOutRectHighlight { get; private set; } = null!;

    [Transient]
    public Image MinimapHighlight { get; private set; } = null!;

    [Transient]
    public Image CoinHighlight { get; private set; } = null!;

    [Transient]
    public Image minimapShopHighlight { get; private set; } = null!;

    [Transient]
    public Image minimapEnemyHighlight { get; private set; } = null!;

    /// <summary>Puts a frame over an icon of the map; to be called each frame.</summary>
    public void SyncMinimapPosition(MinimapItem item, RectTransform frame)
    {
        frame.Parent!.SetAsLastSibling();
        frame.AnchoredPosition = _minimap.ShownPlaceOf(item);
    }

    /// <summary>Holds an icon at the map's edge while it lies beyond, or lets it go.</summary>
    public void KeepOnMap(MinimapItem icon, bool isKept)
    {
        if (isKept)
        {
            _minimap.Keep(icon);
        }
        else
        {
            _minimap.Release(icon);
        }
    }

    /// <summary>Around the cars from which the winner of a duel chooses.</summary>
    public void CreateTeamPk_RewardGridHighlight()
    {
        DestroyTeamPk_RewardGridHighlight();
        _rewardFrame = WeakGUideUtils.InstantiateHighlightBox(Transform.FindChildByName("RewardGridHighlight"), default(Edges));
        _rewardFrame?.SetActive(true);
    }

    public void DestroyTeamPk_RewardGridHighlight()
    {
        Destroy(_rewardFrame);
        _rewardFrame = null;
    }

    protected override void OnCreated()
    {
        _minimap = Transform.FindChildByName("Minimap")!.GetComponent<MinimapView>()!;
        TimeOutRectHighlight = Frame("TimeOutRectHighlight");
        MinimapHighlight = Frame("MinimapHighlight");
        CoinHighlight = Frame("CoinHighlight");
        minimapShopHighlight = Frame("MinimapShopHighlight");
        minimapEnemyHighlight = Frame("MinimapEnemyHighlight");
    }

    private Image Frame(string name) => Transform.FindChildByName(name)!.GetComponent<Image>()!;
}
