using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Who sits where in which team, and the marks that teammates have set on the map.</summary>
public sealed class DataManager : GamePlay.DataManager
{
    private readonly List<int> _marked = [];

    /// <summary>The uids of each team in the order of their seats. Nobody is struck out during a match.</summary>
    public Dictionary<int, List<int>> PlayerTeamSeats { get; } = [];

    /// <summary>0 until the player himself is known.</summary>
    public int SelfTeam { get; private set; }

    /// <summary>By uid: what was last seen of a teammate whose marks have changed.</summary>
    public Dictionary<int, SightDataModelData> TeammateSightDatas { get; } = [];

    public override void OnInit()
    {
        base.OnInit();
        players.AddOnNewData(Seat);
    }

    /// <summary>The map is there only now; it must not miss marks that came before.</summary>
    public override void OnAfterSyncView() => Kernel.Event.Invoke(EventName.TeammateFlagUpdate, [.. TeammateSightDatas.Keys]);

    public override void OnDestroy()
    {
        PlayerTeamSeats.Clear();
        TeammateSightDatas.Clear();
        base.OnDestroy();
    }

    protected override void OnOtherPrivateDataUpdate(Game game)
    {
        _marked.Clear();
        base.OnOtherPrivateDataUpdate(game);
        if (_marked.Count > 0)
        {
            Kernel.Event.Invoke(EventName.TeammateFlagUpdate, _marked);
        }
    }

    protected override void OnSight(PlayerModelData player, SightData sight)
    {
        // Before the base reads the message: that wipes its marks.
        if (player.Team == SelfTeam && NetworkUtil.CheckFieldDirty(sight.PrivateData, (int)PrivatePlayerDataRepIndex.PrivatePlayerData_FlagList))
        {
            if (!TeammateSightDatas.TryGetValue(player.Uid, out SightDataModelData? seen))
            {
                TeammateSightDatas[player.Uid] = seen = new SightDataModelData();
            }

            seen.From(sight);
            _marked.Add(player.Uid);
        }

        base.OnSight(player, sight);
    }

    private void Seat(PlayerModelData player)
    {
        if (player.IsSelf)
        {
            SelfTeam = player.Team;
        }

        if (!PlayerTeamSeats.TryGetValue(player.Team, out List<int>? seats))
        {
            PlayerTeamSeats[player.Team] = seats = [];
        }

        seats.Add(player.Uid);
        seats.Sort((a, b) => PlayerDatas[a].Index.Value.CompareTo(PlayerDatas[b].Index.Value));
    }
}
