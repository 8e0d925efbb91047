using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Frames around parts of the display, for hints that speak of them, and who speaks over the road while it is seen.</summary>
public sealed class HUDHighLightController : Component
{
    private SceneObject? _rewardFrame;

    /// <summary>That of the display in use; none outside a match.</summary>
    public static HUDHighLightController? Current =>
        PanelMgr.Inst.GetPanelInfo(Team.PlayManager.Ins is null ? PanelName.GameHUDPanel : MatchScreens.GameHUDTeamPanel)?.UIBasePanel is { } panel && panel.OwnerGameObject
            ? panel.OwnerGameObject.GetComponent<HUDHighLightController>()
            : null;

    internal MatchHud Hud { get; set; } = null!;

    /// <summary>Canvas units that the drivers of the team take below the gold.</summary>
    public float TeamHeight => Hud.Parts.Team.Height;

    /// <summary>The winner of a duel has not chosen his car yet.</summary>
    public bool IsChoosingCar => Hud.Reward.IsOpen;

    public Image TimeOutRectHighlight => Hud.Parts.TimeOutRectHighlight;

    public Image MinimapHighlight => Hud.Parts.MinimapHighlight;

    public Image CoinHighlight => Hud.Parts.CoinHighlight;

    public Image minimapShopHighlight => Hud.Parts.MinimapShopHighlight;

    public Image minimapEnemyHighlight => Hud.Parts.MinimapEnemyHighlight;

    /// <summary>Puts a frame over an icon of the map; to be called each frame.</summary>
    public void SyncMinimapPosition(MinimapItem item, RectTransform frame)
    {
        frame.Parent!.SetAsLastSibling();
        frame.Pivot = new Vector2(0.5f);
        frame.AnchoredPosition = Hud.Parts.Minimap.ShownPlaceOf(item);
    }

    /// <summary>Holds an icon at the map's edge while it lies beyond, or lets it go.</summary>
    public void KeepOnMap(MinimapItem icon, bool isKept)
    {
        if (isKept)
        {
            Hud.Parts.Minimap.Keep(icon);
        }
        else
        {
            Hud.Parts.Minimap.Release(icon);
        }
    }

    /// <summary>Around the cars from which the winner of a duel chooses.</summary>
    public void CreateTeamPk_RewardGridHighlight()
    {
        DestroyTeamPk_RewardGridHighlight();
        _rewardFrame = WeakGUideUtils.InstantiateHighlightBox(Hud.Parts.RewardGridHighlight, default(Edges));
        _rewardFrame?.SetActive(true);
    }

    public void DestroyTeamPk_RewardGridHighlight()
    {
        Destroy(_rewardFrame);
        _rewardFrame = null;
    }

    protected override void OnEnabled() => Canvases.LaidOut += SettleVoices;

    protected override void OnDisabled()
    {
        Canvases.LaidOut -= SettleVoices;
        Voices.Release();
    }

    private void SettleVoices() => Voices.Settle((RectTransform)Transform);
}
