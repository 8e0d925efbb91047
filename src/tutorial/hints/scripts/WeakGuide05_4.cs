using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The player has come out of the storm.</summary>
public sealed class WeakGuide05_4 : ScriptableWeakGuide
{
    private bool _prevTaking;

    internal override bool IsTrue => !IsInStorm;

    protected override void Listen(ILifetime match)
    {
        _prevTaking = false;
        match.Listen<GamingLocalPlayerTakingDamageChange>(OnTakingDamageChange);
    }

    private void OnTakingDamageChange(GamingLocalPlayerTakingDamageChange change)
    {
        if (WeakGuideManager.SingletonNullable is not { GameState: GameState.Running } || Executing)
        {
            return;
        }

        bool isOut = _prevTaking && !change.TakingDamage;
        _prevTaking = change.TakingDamage;
        if (isOut)
        {
            Execute();
        }
    }
}
