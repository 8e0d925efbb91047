using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>A duel is won: choose a car.</summary>
public sealed class WeakGuide02 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    internal override bool IsTrue => Display?.IsChoosingCar == true;

    internal override bool MayBegin => IsTrue;

    protected override bool? TimeOutResult => null;

    protected override void Listen(ILifetime match)
    {
        match.Listen<GamingPkRewardUIOpen>(_ => Execute());
        match.Listen<GamingSelectPkReward>(_ => EndAsDone());
        match.Listen<GamingPkRewardUIHide>(_ => EndIfShown(success: true));
    }

    protected override void Point(bool isOn)
    {
        if (isOn)
        {
            Display?.CreateTeamPk_RewardGridHighlight();
        }
        else
        {
            Display?.DestroyTeamPk_RewardGridHighlight();
        }
    }
}
