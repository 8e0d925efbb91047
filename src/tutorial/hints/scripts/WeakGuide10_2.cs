using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>In the shop: what there is to buy.</summary>
public sealed class WeakGuide10_2 : ScriptableWeakGuide, INoDelayWeakGuide, IQuickExecuteWeakGuide
{
    protected override void Listen(ILifetime match)
    {
        match.Listen<WeakGuide10_1Success>(_ => Trigger());
        match.Listen<GamingCloseShopPanel>(_ => EndIfShown(success: false));
        match.Listen<GamingPurchaseCarSuccess>(_ => EndAsDone());
        match.Listen<GamingPurchaseRebornSuccess>(_ => EndAsDone());
    }

    protected override void Point(bool isOn)
    {
        if (PanelMgr.Inst.GetPanel<GameShopPanel>() is { } shop)
        {
            shop.CarHighlight.SceneObject.SetActive(isOn);
            shop.RebornHighlight.SceneObject.SetActive(isOn);
        }
    }

    private void Trigger()
    {
        if (!Executing)
        {
            Execute();
        }
    }
}
