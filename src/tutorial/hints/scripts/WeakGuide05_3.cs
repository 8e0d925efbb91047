using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The time that a player has outside the circle runs out.</summary>
public sealed class WeakGuide05_3 : ScriptableWeakGuide
{
    /// <summary>Of the time, 0 to 1; it does not come back in the circle.</summary>
    private float _used;

    internal override bool IsTrue => IsInStorm && 1 - _used <= Config.TargetPercent;

    internal override void OnUntrue() => EndAsDone();

    protected override void Listen(ILifetime match)
    {
        _used = 0;
        match.Listen<float>(EventName.UI_UpdatePlayerHp, OnPlayerHpChange);
    }

    protected override void Point(bool isOn) => Show(Display?.TimeOutRectHighlight, isOn);

    private void OnPlayerHpChange(float used)
    {
        _used = used;
        Execute();
    }
}
