using cfg;
using Tovan.Engine;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Leaves the player alone for a while, in real time.</summary>
public sealed class GBWaitTime(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly float _waitTimeMs = Number(row.Args1);

    internal override float PatienceSeconds => 10 + (_waitTimeMs / 1000);

    public override void Execute()
    {
        base.Execute();
        Wait(Ended).Forget();
    }

    private async GameTask Wait(CancellationToken ended)
    {
        await GameTask.DelayReal(_waitTimeMs / 1000, ended);

        // The next thing that is said should be heard.
        await GameTask.While(static () => TutorialGameManager.IsPlayerAway, ended);
        Finish();
    }
}
