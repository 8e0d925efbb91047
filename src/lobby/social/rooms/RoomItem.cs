using Room;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Qavi;

/// <summary>An open room in the list.</summary>
public sealed class RoomItem : UIItem
{
    private const int MostPlayersInTeam = 4;

    private TovanText titleTxt = null!;
    private TovanText hostTxt = null!;
    private TovanText playerTxt = null!;
    private TovanText playModeTxt = null!;
    private Transform lockTsf = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        titleTxt = transform.GetComponentFromChild<TovanText>("Title")!;
        hostTxt = transform.GetComponentFromChild<TovanText>("Host")!;
        playerTxt = transform.GetComponentFromChild<TovanText>("Players")!;
        playModeTxt = transform.GetComponentFromChild<TovanText>("PlayMode")!;
        lockTsf = transform.Find("Lock")!;
        transform.GetComponentFromChild<TovanButton>("Join")!.Clicked.Add(OnJoinRoom);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is SimpleRoomInfo room)
        {
            titleTxt.Value = room.Name;
            hostTxt.Value = Texts.Of("RoomDetailPanel_6", room.Owner);
            playerTxt.Value = Texts.Of("RoomDetailPanel_2", room.PlayerCount, room.MaxPlayerCount);
            playModeTxt.Value = Texts.Of($"RoomItem.cs_{Math.Clamp(GetRoomSetting(RoomSettingKey.TeamPlayerCount, room.Settings), 1, MostPlayersInTeam)}");
            lockTsf.SetActive(room.IsPrivate == 1);
        }
    }

    /// <summary>0 for a setting that the room lacks.</summary>
    public static int GetRoomSetting(string key, IEnumerable<RoomSetting> settings) => settings.FirstOrDefault(setting => setting.Key == key)?.Value ?? 0;

    public void OnJoinRoom()
    {
        if (Data is not SimpleRoomInfo room)
        {
            return;
        }

        if (room.IsPrivate == 1)
        {
            QaviFramework.PanelMgr.Inst.OpenPanel(PanelName.RoomEnterPanel, room.Rid);
            return;
        }

        RoomRules.Connection?.RequestJoinRoom(room.Rid, false, "", failCallback: static _ => Kernel.Event.Invoke(UIEventName.UpdateRoomlist));
    }
}
