using Room;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Qavi;

/// <summary>An open room in the list.</summary>
public sealed class RoomItem : UIItem
{
    private const int MostPlayersInTeam = 4;

    private RoomItemParts _parts = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new RoomItemParts(transform);
        _parts.Join.Clicked.Add(OnJoinRoom);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is SimpleRoomInfo room)
        {
            _parts.Title.Value = room.Name;
            _parts.Host.Value = Texts.Of("RoomDetailPanel_6", room.OwnerName is { Length: > 0 } name ? name : $"{room.Owner}");
            _parts.Players.Value = Texts.Of("RoomDetailPanel_2", room.PlayerCount, room.MaxPlayerCount);
            _parts.PlayMode.Value = Texts.Of($"RoomItem.cs_{Math.Clamp(GetRoomSetting(RoomSettingKey.TeamPlayerCount, room.Settings), 1, MostPlayersInTeam)}");
            _parts.Lock.SetActive(room.IsPrivate == 1);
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
