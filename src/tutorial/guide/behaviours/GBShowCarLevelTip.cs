/*
 * Finishes as soon as it is executed and adds nothing of its own to base.Execute.
 */
using cfg;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Only says something.</summary>
public sealed class GBShowCarLevelTip(GuideBehaviorInfo row) : GuideBehavior(row)
{
    public override void Execute()
    {
        base.Execute();
        Finish();
    }
}
