using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a match has ended for a team, and what each of it did for that.</summary>
public partial class GameTeamResultPanel
{
    /// <summary>For which the board has room.</summary>
    private const int Rows = 4;

    /// <summary>With the gap to the next.</summary>
    private const float RowHeight = 120;

    private readonly List<PlayerModelData> _teamPlayers = [];

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        ResultWays.OfferToWatch(this, BtnToWatchMode, mayWatch: param.Get<bool>());
        WayBack.Value = ResultWays.NameWayBack();
        return base.OnOpen(param);
    }

    protected override GameTask<bool> OnOpen()
    {
        Kernel.Event.Invoke(UIEventName.EnterGameResult);
        return base.OnOpen();
    }

    protected override void Start()
    {
        if (DataUtils.MyData is not { } self || DataUtils.PlayerDatas.Count == 0)
        {
            Kernel.Log.Error("打开多人结算界面时数据为空");
            Close();
            return;
        }

        ShowPlace(self);
        _teamPlayers.AddRange(DataUtils.PlayerDatas.Values.Where(player => player.Team == self.Team).OrderBy(static player => player.Index.Value));

        // Behind the rest of it stands his car.
        Team.Height -= Math.Max(0, Rows - _teamPlayers.Count) * RowHeight;
        LayoutRankList.Init(_teamPlayers.Count, MakeRow);
        Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.RequestBatchFetchUserInfo([.. DataUtils.PlayerDatas.Keys], OnUserInfo);
    }

    protected override void OnEventOnBackAction() => ResultWays.Leave();

    protected override void OnEventToWatchModeAction() => ResultWays.Watch(this).Forget();

    private void ShowPlace(PlayerModelData self)
    {
        int teams = DataUtils.PlayerTeamSeats?.Count ?? 0;
        int place = self.Rank != 0 ? self.Rank : ResultWays.BestPlace(self, teams);
        View_1.SceneObject.SetActive(self.Rank == 1);
        View_2.SceneObject.SetActive(self.Rank != 1);
        RankNum1.Value = RankNum2.Value = place.ToString();
        RankTotal1.Value = RankTotal2.Value = teams.ToString();
    }

    /// <summary>The names of those who were not known yet.</summary>
    private void OnUserInfo(object reply)
    {
        if (reply is not BatchFetchUserInfoSc { UserList: var users } || !OwnerGameObject)
        {
            return;
        }

        foreach (var user in users)
        {
            if (DataUtils.GetPlayer(user.UserBaseInfo.Uid) is { } player)
            {
                player.UserInfo = user;
            }
        }

        LayoutRankList.Redraw();
    }

    private ListRow? MakeRow(RecycledList list, int index)
    {
        ListRow row = list.NewRow(nameof(FinalTeamRankItem));
        row.Item<FinalTeamRankItem>().UpdateData(_teamPlayers[index]);
        return row;
    }
}
