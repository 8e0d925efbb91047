using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The gold does not suffice.</summary>
public sealed class WeakGuide11 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    internal override bool IsTrue => Self?.CanPayShop == false;

    internal override bool MayBegin => IsTrue;

    protected override void Listen(ILifetime match) => match.Listen<GamingPurchaseNoEnoughCoin>(_ => Execute());

    protected override void Point(bool isOn) => Show(Display?.CoinHighlight, isOn);
}
