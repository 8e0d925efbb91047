using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's coins. A press tells what they are good for.</summary>
public sealed class PropItem : UIItem
{
    private const int Coin = 0;

    private TovanText? _count;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _count = transform.GetComponentFromChild<TovanText>("TxtCount");
        transform.GetComponentFromChild<TovanButton>("Btn")?.Clicked.Add(OpenItemDetail);
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen(UIEventName.UI_ItemChange, Show);
        Show();
    }

    public void Show()
    {
        if (_count)
        {
            _count.Value = Coins.Of(GamingPeripheralSystem.Instance.GetUserCoin());
        }
    }

    public static void OpenItemDetail()
    {
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new() { ["screen_name"] = "游戏首页", ["btn_name"] = "绿钞", ["game_type"] = GamingPeripheralSystem.LobbyGameType });
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonItemDetailPanel, new CommonItemData { ID = Coin, Num = 1 });
    }
}
