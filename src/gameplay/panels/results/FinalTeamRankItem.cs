using QaviFramework;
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
    private FinalTeamRankItemParts _parts = null!;
    private CarLevelItem _car = null!;

    private static IGamingPeripheralSystem? Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>();

    public override void SetRefrence(Transform row)
    {
        base.SetRefrence(row);
        _parts = new FinalTeamRankItemParts(row);
        _car = QaviFactory.Instantiate<CarLevelItem>(_parts.TsfCarInfo)!;
        _parts.BtnAddFriend.Clicked.Add(() =>
        {
            _parts.BtnAddFriend.SceneObject.SetActive(false);
            Lobby?.RequestAddFriend(_uid, (int)TrackDataSourcePanel.GameResultPanel);
        });
    }

    public void UpdateData(PlayerModelData player)
    {
        _uid = player.Uid;
        _parts.TxtPlayerName.Value = player.Nickname;
        _parts.TxtRevived.Value = player.PlayerPrivateData.TotalReviveCount.Value.ToString();
        _parts.TxtPlayerKilled.Value = player.PlayerPrivateData.TotalPkDefeatCount.Value.ToString();
        _parts.TxtPlayerScore.Value = player.PlayerPrivateData.TotalScore.Value.ToString();
        UIUtils.ShowTeamIndexIcon(_parts.ImgTeamIndex, player.Index, UIUtils.TeamIndexSpriteType.Position);
        _car.Show(player.CarId, player.CarLevel);
        _parts.BtnAddFriend.SceneObject.SetActive(Lobby?.GetAddFriendBtnState(_uid) == AddFriendState.CanAddFriend);
    }
}
