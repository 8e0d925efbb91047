using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A team of the room: its name and its seats.</summary>
public sealed class RoomTeamItem : UIItem
{
    private readonly List<RoomTeamPlayerHeadItem> _seats = [];
    private TovanText nameTxt = null!;
    private Transform layout = null!;
    private Transform templateTsf = null!;
    private Action<int, int>? _onClick;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        nameTxt = transform.GetComponentFromChild<TovanText>("TxtTeamName")!;
        layout = transform.Find("layout")!;
        templateTsf = transform.Find("PlayerHeadItem")!;
    }

    public void SetItemClick(Action<int, int>? callback) => _onClick = callback;

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        if (data is not TeamInfoData team)
        {
            return;
        }

        nameTxt.Value = Texts.Of("RoomTeamItem.cs_1", team.TeamId);
        while (_seats.Count < team.TeamSize)
        {
            RoomTeamPlayerHeadItem seat = new();
            seat.SetRefrence(SceneObject.Instantiate(templateTsf.SceneObject, layout).Transform);
            seat.SetClick((id, uid) => _onClick?.Invoke(id, uid));
            _seats.Add(seat);
        }

        for (int i = 0; i < _seats.Count; i++)
        {
            _seats[i].cacheRect.SetActive(i < team.TeamSize);
            if (i < team.TeamSize)
            {
                _seats[i].UpdateData(team.PlayerUidList[i]);
                _seats[i].SetSeatId(((team.TeamId - 1) * team.TeamSize) + i + 1);
            }
        }
    }
}
