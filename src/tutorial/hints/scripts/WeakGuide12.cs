using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Something was bought: the shop stays open.</summary>
public sealed class WeakGuide12 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    protected override bool? TimeOutResult => true;

    protected override void Listen(ILifetime match)
    {
        match.Listen<GamingPurchaseCarSuccess>(_ => Trigger());
        match.Listen<GamingPurchaseRebornSuccess>(_ => Trigger());
    }

    private void Trigger()
    {
        if (!Executing && !IsResting)
        {
            Execute();
        }
    }
}
