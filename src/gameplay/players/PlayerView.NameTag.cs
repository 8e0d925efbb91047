using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <content>The player's name over his car.</content>
public abstract partial class PlayerView
{
    private const string NameTag = "Assets/Vantorra/BundleResources/Waypoint/WaypointPlayerID.prefab";
    private const string RoamNameTag = "Assets/Vantorra/BundleResources/Waypoint/WaypointPlayerID_FreeRoam.prefab";

    protected WaypointPlayerID? waypointPlayerID { get; private set; }

    /// <summary>The tag goes with the car.</summary>
    protected void LoadUIPlayerID(Transform car, Func<float>? carSize = null)
    {
        string template = DataUtils.GameMode == GameMode.FreeRoam ? RoamNameTag : NameTag;
        if (Kernel.Inst.Assets?.InstantiateSync(template, car)?.GetComponent<WaypointPlayerID>() is not { } tag)
        {
            return;
        }

        waypointPlayerID = tag;
        tag.Uid = Uid();
        tag.Team = Team();
        tag.Nickname = Data().Nickname;
        tag.CarSizeGetter = carSize;
        tag.UpdateWaypointUIInfo();
    }

    protected override void OnDataUpdate(PlayerModelData data) => RefreshNameTag();

    public void RefreshNameTag()
    {
        if (waypointPlayerID)
        {
            waypointPlayerID.UpdateWaypointUIInfo();
        }
    }
}
