using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Something was bought and taken: the shop stays open.</summary>
public sealed class WeakGuide12 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    internal override bool IsTrue => !PaidCars.WaitAnywhere;

    internal override bool MayBegin => IsTrue;

    protected override bool? TimeOutResult => true;

    protected override bool EndsWithRunning => true;

    protected override void Listen(ILifetime match)
    {
        match.Listen<GamingPurchaseCarSuccess>(_ => Execute());
        match.Listen<GamingPurchaseRebornSuccess>(_ => Execute());
        match.Listen(EventName.BUY_CAR_FROM_SHOP_PANEL, Execute);
    }
}
