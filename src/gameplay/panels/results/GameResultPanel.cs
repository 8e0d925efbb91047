using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a match has ended for who drove for himself.</summary>
public partial class GameResultPanel
{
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
            Kernel.Log.Error("打开单人结算界面时数据为空");
            Close();
            return;
        }

        TopOneImage.SceneObject.SetActive(self.Rank == 1);
        RankNum1.Value = PlaceOf(self).ToString();
        RankTotal1.Value = DataUtils.PlayerDatas.Count.ToString();
        NickName.Value = self.Nickname;
        NumKilled.Transform.Parent!.SceneObject.SetActive(!DataUtils.GameMode.IsSoloFast());
        NumKilled.Value = self.PlayerPrivateData.TotalPkDefeatCount.Value.ToString();
        HeadIcon.Sprite = CommonPlayerHeadItem.FaceOf(self.Uid);
        QaviFactory.Instantiate<CarLevelItem>(TsfCarInfo)!.Show(self.CarId);
    }

    protected override void OnEventOnBackAction() => ResultWays.Leave();

    protected override void OnEventToWatchModeAction() => ResultWays.Watch(this).Forget();

    /// <summary>The server may not have told it yet.</summary>
    private static int PlaceOf(PlayerModelData self)
    {
        if (self.Rank != 0)
        {
            return self.Rank;
        }

        if (DataUtils.finalDuelData is not { } final)
        {
            return DataUtils.PlayerDatas.Count;
        }

        return final.State == (int)FinalState.FinalStateFinish
            ? ResultWays.BestPlace(self, DataUtils.PlayerDatas.Count)
            : final.AllPlayers.FindIndex(player => player.Uid == self.Uid) + 1;
    }
}
