using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The storm has caught the player.</summary>
public sealed class WeakGuide05_2 : ScriptableWeakGuide
{
    protected override void Listen(ILifetime match)
    {
        match.Listen<bool>(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, OnShowInCircleWarning);

        // He is out of it: nothing is left to say.
        match.Listen<GamingLocalPlayerTakingDamageChange>(change => EndIfSafe(change.TakingDamage));
    }

    protected override void Point(bool isOn)
    {
        Show(Display?.MinimapHighlight, isOn);
        Show(Display?.TimeOutRectHighlight, isOn);
    }

    private void OnShowInCircleWarning(bool isOn)
    {
        if (isOn)
        {
            ExecuteWhenFree();
        }
    }

    private void EndIfSafe(bool isTakingDamage)
    {
        if (!isTakingDamage)
        {
            EndAsDone();
        }
    }
}
