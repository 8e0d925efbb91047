using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Where a player's name belongs: over his car.</summary>
public sealed class WaypointPlayerID : Waypoint
{
    /// <summary>For players of other teams.</summary>
    public WaypointConfig OtherConfig { get; set; } = new();

    /// <summary>For those of the own team.</summary>
    public WaypointConfig TeamConfig { get; set; } = new();

    [Transient]
    public int Uid { get; set; }

    [Transient]
    public int Team { get; set; }

    [Transient]
    public string Nickname { get; set; } = "";

    /// <summary>Metres; only the player's own car says.</summary>
    [Transient]
    public Func<float>? CarSizeGetter { get; set; }

    /// <summary>The face beside the name, as the tag finds it.</summary>
    [Transient]
    public Sprite? HeadImg { get; set; }

    public WaypointUI_PlayerID? NameTag => UI as WaypointUI_PlayerID;

    /// <summary>The camera is on this car.</summary>
    public bool IsSelf => DataUtils.CurPlayerData is { } followed && followed.Uid == Uid;

    public override void UpdateWaypointUIInfo()
    {
        if (TryGetUI(out WaypointUI? marker) && marker is WaypointUI_PlayerID tag)
        {
            tag.SetInfo();
            tag.SetName(Nickname);
            tag.SetHeadImg(HeadImg);
        }
    }

    /// <summary>Over the car that the camera follows, only words are to be seen.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        this.Listen(GameplayEvent.ON_WATCH_PLAYER_CHANGED, (_, _) => UpdateWaypointUIInfo());
        this.Listen(GameplayEvent.ON_SELF_REBORN_EXIT_WATCH_MODE, _ => UpdateWaypointUIInfo());
    }

    /// <summary>The name stays at its height over the car, however far that is.</summary>
    protected override void OnFrame()
    {
        if (TryMeasure(out float metres))
        {
            CalculateUISize(metres);
            if (!UI)
            {
                UpdateWaypointUIInfo();
            }
        }
    }
}
