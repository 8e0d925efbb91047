using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells how good the car in a pack is. Who races has no use for it.</summary>
public class WaypointUI_CarPack : WaypointUI
{
    /// <summary>Fainter ones cannot be read.</summary>
    private const float ReadableAlpha = 0.9f;

    private LevelPlate _level = null!;
    private int carPackPosIndex;
    private int carPackLevel;

    /// <summary>Others have been told that the player sees it.</summary>
    private bool showing;

    protected override bool IsWanted => PlayManager.Ins is not { } match || (!match.InPking() && !match.IsPlayerCompletePKButNoReceiveReward());

    public override void SetInfo()
    {
        if (waypoint && waypoint.InteractItem is CarPackItem pack && pack)
        {
            NotifyHideCarPackWaypointUI();
            (carPackPosIndex, carPackLevel) = (pack.CarPackPosIndex, pack.CarLevel);
            _level.Show(pack.CarLevel);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        LevelTagParts parts = new(Transform);
        _level = new LevelPlate(parts.Level, parts.TextLevel);
    }

    protected override void OnContentUpdate(bool active, float alpha)
    {
        if (!active || alpha <= ReadableAlpha)
        {
            NotifyHideCarPackWaypointUI();
        }
        else if (!showing)
        {
            showing = true;
            Kernel.Event.Invoke(EventName.ShowCarPackWaypointUI, (true, Id, carPackPosIndex, carPackLevel));
        }
    }

    protected override void OnDisabled() => NotifyHideCarPackWaypointUI();

    private void NotifyHideCarPackWaypointUI()
    {
        if (showing)
        {
            showing = false;
            Kernel.Event.Invoke(EventName.ShowCarPackWaypointUI, (false, Id, carPackPosIndex, carPackLevel));
        }
    }
}
