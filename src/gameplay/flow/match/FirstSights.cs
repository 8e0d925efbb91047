using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Consts;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What a driver meets for the first time at full speed. Loaded only then, each would hold up a frame.</summary>
internal static class FirstSights
{
    private static readonly string[] s_things =
    [
        CarPackView.carPackItemPrefabPath, CarPackView.carPackTrailItemPrefabPath, NeutralView.neutralItemPrefabPath, NeutralItem.Coins,
        ShopView.Template, AirdropInfoView.Template, GamePlayUtil.Storm,
    ];

    private static readonly string[] s_panels = [PanelName.GameShopPanel, PanelName.MinimapPanel, PanelName.GameResultPanel, PanelName.GameTeamResultPanel];

    /// <summary>Behind the loading screen, one a frame.</summary>
    public static async GameTask GetReady(CancellationToken exit)
    {
        if (Kernel.Inst.Assets is not { } assets)
        {
            return;
        }

        // Any car may be bought, won or found.
        IEnumerable<string> panels = s_panels.Select(static name => Kernel.Inst.UI?.GetPanelInfo(name)?.ResPath).OfType<string>();
        foreach (string location in s_things.Concat(panels).Concat(CarManager.Looks))
        {
            await assets.LoadAsync<SceneObject>(location);
            exit.ThrowIfCancellationRequested();
        }
    }
}
