using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Something was smashed, and there is gold.</summary>
public sealed class WeakGuide07 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    /// <summary>Also just after a duel.</summary>
    internal override bool MayBegin => !WeakGuideUtil.AnyPkReward();

    protected override bool? TimeOutResult => true;

    protected override void Listen(ILifetime match) => match.Listen(EventName.REQ_KILL_NEUTRAL_SUCCESS, _ => Execute());

    protected override void Point(bool isOn) => Show(Display?.CoinHighlight, isOn);
}
