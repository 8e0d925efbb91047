using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How many are still in the match, and how many duels the driver has won.</summary>
internal sealed class KillCounter : HudSection
{
    private readonly ShownNumber _remaining;
    private readonly ShownNumber _defeated;
    private readonly ShownNumber? _teams;
    private readonly Transform? _whole;
    private readonly HashSet<int> _livingTeams = [];

    public KillCounter(MatchHud hud) : base(hud)
    {
        _remaining = new ShownNumber(hud.Parts.KillInfoRemainNumText);
        _defeated = new ShownNumber(hud.Parts.KillInfoKillNumText);
        if (hud.Panel is GameHUDTeamPanel team)
        {
            _teams = new ShownNumber(team.TeamsRemainNumText);
            this.Listen(EventName.UI_UpdatePlayerData, ShowMyKillInfo);
            this.Listen(GameplayEvent.ChangeWatcherViewKillInfo, ShowTeamKillInfo);
            ShowMyKillInfo();
        }
        else
        {
            _whole = (hud.Panel as GameHUDPanel)?.KillInfo;
        }
    }

    public override void OnUpdate(float dt)
    {
        if (_whole is not null)
        {
            PlayerModelData? player = MatchHud.IsFreeRoam ? null : DataUtils.CurPlayerData;
            _whole.SetActive(player is not null);
            if (player is not null)
            {
                ShowTeamKillInfo(player);
            }
        }
    }

    private void ShowMyKillInfo() => ShowTeamKillInfo(DataUtils.CurPlayerData);

    private void ShowTeamKillInfo(PlayerModelData? playerData)
    {
        _remaining.Set(DataUtils.AliveCount);
        _defeated.Set(playerData?.PlayerPrivateData.TotalPkDefeatCount ?? 0);
        if (_teams is not null)
        {
            _livingTeams.Clear();
            foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
            {
                if (player.IsAlive())
                {
                    _livingTeams.Add(player.Team);
                }
            }

            _teams.Set(_livingTeams.Count);
        }
    }
}
