using System.Globalization;
using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The player's coins.</summary>
public sealed class PropItem : UIItem
{
    private readonly Lifetime _life = new();
    private TovanText? TextCoin;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        TextCoin = transform.GetComponentFromChild<TovanText>("TxtCount");
    }

    public void Init()
    {
        _life.Listen(UIEventName.UI_ItemChange, Show);
        Show();
    }

    public void Shut() => _life.End();

    public void Show() => TextCoin!.Value = (Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetUserCoin() ?? 0).ToString(CultureInfo.InvariantCulture);
}
