using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>In the shop: what there is to buy.</summary>
public sealed class WeakGuide10_2 : ScriptableWeakGuide, INoDelayWeakGuide, IQuickExecuteWeakGuide
{
    internal override bool IsTrue => WeakGuideUtil.ShopOpen() || PanelMgr.Inst.PanelIsOpening(PanelName.GameShopPanel);

    /// <summary>Who has had the best car already finds no better one.</summary>
    internal override bool MayBegin => IsTrue && Self is { CanPayShop: true } self && self.MaxCarLevel < GameShopPanel.BestLevel;

    /// <summary>To whoever has a team mate to bring back, and the gold for it, that is told as well.</summary>
    internal override string Term => UIShopRebornItem.CanReviveAnybody ? Config.TeamTerm : Config.SoloTerm;

    protected override void Listen(ILifetime match)
    {
        match.Listen<WeakGuide10_1Success>(_ => Execute());
        match.Listen<GamingPurchaseCarSuccess>(_ => EndAsDone());
        match.Listen<GamingPurchaseRebornSuccess>(_ => EndAsDone());
    }

    protected override void Point(bool isOn)
    {
        if (PanelMgr.Inst.GetPanel<GameShopPanel>() is { } shop)
        {
            shop.BuyHighlight.SceneObject.SetActive(isOn);
            shop.RebornHighlight.SceneObject.SetActive(isOn && UIShopRebornItem.CanReviveAnybody);
        }
    }
}
