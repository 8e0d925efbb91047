using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The goal of a race. Only those whom the race concerns see it. It takes its place before all other marks, so that they go round it.</summary>
[CallbackOrder(Late = 59)]
public sealed class WayPointUI_Destination : WaypointUI
{
    private bool _isConcerned = true;

    protected override bool IsWanted => _isConcerned && waypoint?.InteractItem is not DestinationItem { IsReached: true };

    public override void SetInfo()
    {
        if (DataUtils.GameMode.ToPlayMode() is PlayMode.Solo or PlayMode.Team && waypoint && waypoint.InteractItem is DestinationItem goal && goal)
        {
            _isConcerned = goal.IsSeen;
        }
    }
}
