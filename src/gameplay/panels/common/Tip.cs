using System.Numerics;
using cfg;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The short lines that tell a driver what has happened. Their table says how each style looks, sounds and reads.</summary>
public static class Tip
{
    private const float BesideShop = 340;
    private const float BelowWarning = 78;

    /// <summary>How far from their usual place tips stand, canvas units: beside the shop, and below the cars that a duel has won or the storm's warning.</summary>
    public static Vector2 Shift => new(
        Kernel.Inst.UI?.ActiveSelf(PanelName.GameShopPanel) == true ? -BesideShop : 0,
        HUDHighLightController.Current?.Hud is not { } hud ? 0 : hud.Reward.IsOpen ? -hud.Reward.Height : hud.Storm.IsWarning ? -BelowWarning : 0);

    public static void Show(string text) => Raise(GameTipType.RegularStyle, text);

    public static void Show(GameTipType style) => Raise(style);

    /// <summary>Over a result nothing more is told.</summary>
    public static void Show(GameTipType style, params string[] texts)
    {
        if (!UIUtils.IsResultOpen)
        {
            Raise(style, texts);
        }
    }

    private static void Raise(GameTipType style, params string[] texts) =>
        Kernel.Event.Invoke(GameplayEvent.CommonGameTip, style, [.. texts]);
}
