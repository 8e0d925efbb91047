using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's coins. A press tells what they are good for.</summary>
public sealed class PropItem : GamePlay.PropItem
{
    private const int Coin = 0;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        new CoinsParts(transform).Btn.Clicked.Add(OpenItemDetail);
    }

    public static void OpenItemDetail()
    {
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new() { ["screen_name"] = "游戏首页", ["btn_name"] = "绿钞", ["game_type"] = GamingPeripheralSystem.LobbyGameType });
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonItemDetailPanel, new CommonItemData { ID = Coin, Num = 1 });
    }
}
