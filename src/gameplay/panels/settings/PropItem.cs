using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The player's coins.</summary>
public class PropItem : UIItem
{
    private CoinsParts _parts = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new CoinsParts(transform);
    }

    /// <summary>Listens as long as its element lives.</summary>
    public void Init()
    {
        cacheRect!.Listen(UIEventName.UI_ItemChange, Show);
        Show();
    }

    public void Show() => _parts.TxtCount.Value = Coins.Of(Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetUserCoin() ?? 0);
}
