using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Something was bought: the shop stays open.</summary>
public sealed class WeakGuide12 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    internal override bool MayBegin => IsTrue;

    protected override bool? TimeOutResult => true;

    protected override bool EndsWithRunning => true;

    protected override void Listen(ILifetime match)
    {
        match.Listen<GamingPurchaseCarSuccess>(_ => Execute());
        match.Listen<GamingPurchaseRebornSuccess>(_ => Execute());
    }
}
