using Tovan.Core;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The markers of all waypoints, and what team mates call over theirs.</summary>
internal sealed class Waypoints : HudSection
{
    private readonly WaypointMarkers _markers;

    public Waypoints(MatchHud hud) : base(hud)
    {
        _markers = new WaypointMarkers(hud.Panel);
        if (hud.IsTeam)
        {
            this.Listen(GameplayEvent.SHOW_QUICK_MESSAGE, OnShowQuickMessageItem2);
        }
    }

    /// <summary>Calls for help stand beside the list of the team, all else over the car.</summary>
    private void OnShowQuickMessageItem2(bool isSelf, (int Team, int Index, int Uid, QuickMessageId MessageId, string Extra) message)
    {
        if (message.MessageId == QuickMessageId.ResurrectMe)
        {
            return;
        }

        foreach ((Waypoint waypoint, WaypointUI marker) in _markers.All)
        {
            if (waypoint is WaypointPlayerID player && player.Uid == message.Uid && marker is WaypointUI_PlayerID tag && tag)
            {
                tag.ShowTeammateMessage(message.MessageId, message.Extra);
                return;
            }
        }
    }
}
