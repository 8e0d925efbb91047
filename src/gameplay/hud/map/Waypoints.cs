using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes and removes the markers of all waypoints. They lie behind the display, over the whole screen.</summary>
internal sealed class Waypoints : HudSection
{
    private readonly Dictionary<Waypoint, WaypointUI> waypoints = [];

    public Waypoints(MatchHud hud) : base(hud)
    {
        this.Listen<Waypoint>(EventName.CREATE_WAYPOINT_UI, OnAddWaypoint);
        this.Listen<Waypoint>(EventName.DESTROY_WAYPOINT_UI, RemoveMarker);
        DestroyToken.Register(RemoveAll);
        if (hud.IsTeam)
        {
            this.Listen<bool, (int Team, int Index, int Uid, QuickMessageId MessageId, string Extra)>(EventName.SHOW_QUICK_MESSAGE, OnShowQuickMessageItem2);
        }
    }

    private void OnAddWaypoint(Waypoint waypoint)
    {
        if (!waypoint.Prefab || !PanelMgr.Inst.FullScreenCanvas || (waypoints.TryGetValue(waypoint, out WaypointUI? made) && made))
        {
            return;
        }

        if (SceneObject.Instantiate(waypoint.Prefab, PanelMgr.Inst.FullScreenCanvas.Transform).GetComponent<WaypointUI>() is { } marker)
        {
            marker.SceneObject.SetActive(true);
            marker.SetWaypoint(waypoint);
            waypoints[waypoint] = marker;
        }
    }

    private void RemoveMarker(Waypoint waypoint)
    {
        if (waypoints.Remove(waypoint, out WaypointUI? marker) && marker)
        {
            EngineObject.Destroy(marker.SceneObject);
        }
    }

    private void RemoveAll()
    {
        foreach (WaypointUI marker in waypoints.Values)
        {
            if (marker)
            {
                EngineObject.Destroy(marker.SceneObject);
            }
        }

        waypoints.Clear();
    }

    /// <summary>Calls for help stand beside the list of the team, all else over the car.</summary>
    private void OnShowQuickMessageItem2(bool isSelf, (int Team, int Index, int Uid, QuickMessageId MessageId, string Extra) message)
    {
        if (message.MessageId == QuickMessageId.ResurrectMe)
        {
            return;
        }

        foreach ((Waypoint waypoint, WaypointUI marker) in waypoints)
        {
            if (waypoint is WaypointPlayerID player && player.Uid == message.Uid && marker is WaypointUI_PlayerID tag && tag)
            {
                tag.ShowTeammateMessage(message.MessageId, message.Extra);
                return;
            }
        }
    }
}
