using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The gold does not suffice.</summary>
public sealed class WeakGuide11 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    protected override void Listen(ILifetime match) => match.Listen<GamingPurchaseNoEnoughCoin>(_ => Trigger());

    protected override void Point(bool isOn) => Show(Display?.CoinHighlight, isOn);

    private void Trigger()
    {
        if (!Executing && !IsResting)
        {
            Execute();
        }
    }
}
