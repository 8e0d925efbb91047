using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The time that a player has outside the circle runs out.</summary>
public sealed class WeakGuide05_3 : ScriptableWeakGuide
{
    protected override void Listen(ILifetime match)
    {
        match.Listen<float>(EventName.UI_UpdatePlayerHp, OnPlayerHpChange);
        match.Listen<GamingLocalPlayerTakingDamageChange>(OnSafeChange);
    }

    protected override void Point(bool isOn) => Show(Display?.TimeOutRectHighlight, isOn);

    private void OnPlayerHpChange(float used)
    {
        if (1 - used <= Config.TargetPercent)
        {
            ExecuteWhenFree();
        }
    }

    private void OnSafeChange(GamingLocalPlayerTakingDamageChange change)
    {
        if (!change.TakingDamage)
        {
            EndAsDone();
        }
    }
}
