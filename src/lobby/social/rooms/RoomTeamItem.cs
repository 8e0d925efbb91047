using System.Numerics;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A team of the room: its name and its seats.</summary>
public sealed class RoomTeamItem : UIItem
{
    private readonly List<RoomTeamPlayerHeadItem> _seats = [];
    private RoomTeamItemParts _parts = null!;
    private Action<int>? _onClick;
    private Action<Vector2, int>? _onMemberClick;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new RoomTeamItemParts(transform);
    }

    /// <param name="callback">Gets the number of a free seat.</param>
    public void SetItemClick(Action<int>? callback) => _onClick = callback;

    /// <param name="callback">Gets the place of a head and its uid.</param>
    public void SetMemberClick(Action<Vector2, int>? callback) => _onMemberClick = callback;

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is not TeamInfoData team)
        {
            return;
        }

        _parts.TxtTeamName.Value = Texts.Of("RoomTeamItem.cs_1", team.TeamId);
        while (_seats.Count < team.Seats)
        {
            RoomTeamPlayerHeadItem seat = new();
            seat.SetRefrence(SceneObject.Instantiate(_parts.PlayerHeadItem.Root.SceneObject, _parts.layout).Transform);
            seat.SetSeatClick(id => _onClick?.Invoke(id));
            seat.SetClick((place, uid) => _onMemberClick?.Invoke(place, uid));
            _seats.Add(seat);
        }

        for (int i = 0; i < _seats.Count; i++)
        {
            _seats[i].cacheRect.SetActive(i < team.Seats);
            if (i < team.Seats)
            {
                _seats[i].UpdateData(team.PlayerUidList[i]);
                _seats[i].SetSeatId(((team.TeamId - 1) * team.TeamSize) + i + 1);
            }
        }
    }
}
