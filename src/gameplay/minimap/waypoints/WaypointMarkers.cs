using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes and removes the markers of all waypoints, as long as their display lives. They lie behind it, over the whole screen.</summary>
public sealed class WaypointMarkers
{
    private readonly Dictionary<Waypoint, WaypointUI> _markers = [];

    public WaypointMarkers(BasePanel display)
    {
        display.OwnerGameObject.AddComponent<MarkersSwitch>();
        display.Listen(GameplayEvent.CREATE_WAYPOINT_UI, Add);
        display.Listen(GameplayEvent.DESTROY_WAYPOINT_UI, Remove);
        display.DestroyToken.Register(RemoveAll);
    }

    public IReadOnlyDictionary<Waypoint, WaypointUI> All => _markers;

    private void Add(Waypoint waypoint)
    {
        if (!waypoint.Prefab || !PanelMgr.Inst.FullScreenCanvas || (_markers.TryGetValue(waypoint, out WaypointUI? made) && made))
        {
            return;
        }

        if (SceneObject.Instantiate(waypoint.Prefab, PanelMgr.Inst.FullScreenCanvas.Transform).GetComponent<WaypointUI>() is { } marker)
        {
            marker.SceneObject.SetActive(true);
            marker.SetWaypoint(waypoint);
            _markers[waypoint] = marker;
        }
    }

    private void Remove(Waypoint waypoint)
    {
        if (_markers.Remove(waypoint, out WaypointUI? marker) && marker)
        {
            EngineObject.Destroy(marker.SceneObject);
        }
    }

    private void RemoveAll()
    {
        foreach (WaypointUI marker in _markers.Values)
        {
            if (marker)
            {
                EngineObject.Destroy(marker.SceneObject);
            }
        }

        _markers.Clear();
    }

    /// <summary>Hides them while the display is hidden, as it is behind a result.</summary>
    private sealed class MarkersSwitch : Component
    {
        protected override void OnEnabled() => Switch(true);

        protected override void OnDisabled() => Switch(false);

        private static void Switch(bool isOn)
        {
            if (PanelMgr.Inst.FullScreenCanvas is { IsDestroyed: false } canvas)
            {
                canvas.Enabled = isOn;
            }
        }
    }
}
