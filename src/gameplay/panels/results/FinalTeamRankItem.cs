using Qavi;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One driver of the team in its result.</summary>
public sealed class FinalTeamRankItem : UIItem
{
    private int _uid;
    private TovanText TxtPlayerName = null!;
    private TovanText TxtRevived = null!;
    private TovanText TxtPlayerKilled = null!;
    private TovanText TxtPlayerScore = null!;
    private TovanImage ImgTeamIndex = null!;
    private TovanButton BtnAddFriend = null!;
    private CarLevelItem _car = null!;

    private static IGamingPeripheralSystem? Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>();

    public override void SetRefrence(Transform row)
    {
        base.SetRefrence(row);
        TxtPlayerName = row.GetComponentFromChild<TovanText>(nameof(TxtPlayerName))!;
        TxtRevived = row.GetComponentFromChild<TovanText>(nameof(TxtRevived))!;
        TxtPlayerKilled = row.GetComponentFromChild<TovanText>(nameof(TxtPlayerKilled))!;
        TxtPlayerScore = row.GetComponentFromChild<TovanText>(nameof(TxtPlayerScore))!;
        ImgTeamIndex = row.GetComponentFromChild<TovanImage>(nameof(ImgTeamIndex))!;
        BtnAddFriend = row.GetComponentFromChild<TovanButton>(nameof(BtnAddFriend))!;
        _car = QaviFactory.Instantiate<CarLevelItem>((RectTransform)row.Find("TsfCarInfo")!)!;
        BtnAddFriend.Clicked.Add(() =>
        {
            BtnAddFriend.SceneObject.SetActive(false);
            Lobby?.RequestAddFriend(_uid, (int)TrackDataSourcePanel.GameResultPanel);
        });
    }

    public void UpdateData(PlayerModelData player)
    {
        _uid = player.Uid;
        TxtPlayerName.Value = player.Nickname;
        TxtRevived.Value = player.PlayerPrivateData.TotalReviveCount.Value.ToString();
        TxtPlayerKilled.Value = player.PlayerPrivateData.TotalPkDefeatCount.Value.ToString();
        TxtPlayerScore.Value = player.PlayerPrivateData.TotalScore.Value.ToString();
        UIUtils.ShowTeamIndexIcon(ImgTeamIndex, player.Index, UIUtils.TeamIndexSpriteType.Position);
        _car.Show(player.CarId, player.CarLevel);
        BtnAddFriend.SceneObject.SetActive(Lobby?.GetAddFriendBtnState(_uid) == AddFriendState.CanAddFriend);
    }
}
