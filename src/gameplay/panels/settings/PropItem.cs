using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The player's coins.</summary>
public class PropItem : UIItem
{
    private TovanText? TextCoin;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        TextCoin = transform.GetComponentFromChild<TovanText>("TxtCount");
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen(UIEventName.UI_ItemChange, Show);
        Show();
    }

    public void Show() => TextCoin!.Value = Coins.Of(Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetUserCoin() ?? 0);
}
