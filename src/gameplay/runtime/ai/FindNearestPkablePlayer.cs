using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Picks the nearest human who can be challenged.</summary>
public sealed class FindNearestPkablePlayer : ChooseTask
{
    protected override bool Choose()
    {
        // The match tells the range in millimetres.
        if (Drivers.NearestFreeHuman(Here, (DataUtils.configData?.DuelRange.Value ?? 0) / 1000f) is not { } target)
        {
            return false;
        }

        Blackboard.Set("CurTargetPlayer", target.Uid());
        return true;
    }
}
