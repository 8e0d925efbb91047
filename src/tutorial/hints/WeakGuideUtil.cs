using QaviFramework;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>What lies over the road just now.</summary>
public static class WeakGuideUtil
{
    public static bool ShopOpen() => PanelMgr.Inst.ActiveSelf<GameShopPanel>();

    public static bool MinimapOpen() => PanelMgr.Inst.ActiveSelf<MinimapPanel>();

    public static bool AnyPkReward() => ShopOpen() || MinimapOpen();

    /// <summary>The player stands at a shop.</summary>
    public static bool ShopBtnActive() => PanelMgr.Inst.GetPanel<GameInputControllerPanel>() is { } keys && keys.BtnShopOpen.SceneObject.ActiveSelf;
}
