using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The views of free roam: players, duels by agreement, convoys. What battles have besides is not there.</summary>
public class ViewManager : GamePlay.ViewManager
{
    /// <summary>Of the duel that the player drives or is asked for.</summary>
    public new DuelViewSelf? selfDuelView { get; private set; }

    public override void OnDestroy()
    {
        base.OnDestroy();
        selfDuelView = null;
    }

    protected override IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data) => (dataType, data) switch
    {
        (DataType.Player, PlayerModelData player) => Start(Keep(player, MakePlayer(player)), player),
        (DataType.DuelInfo, FreeRoamMatchInfoModelData duel) when duel.ContainsUid(_selfUid) => Start(selfDuelView = new DuelViewSelf(), duel),
        (DataType.DuelInfo, FreeRoamMatchInfoModelData duel) => Start(new DuelViewOther(), duel),
        (DataType.BuffInfo, BuffInfoModelData buff) => Start(BuffView.Create(buff), buff),
        (DataType.FollowInfo, FollowInfoModelData convoys) => Start(new FollowInfoView(), convoys),
        _ => null,
    };

    protected override void DestroyViewAndClearByType(int dataType, IBaseObject data, IBaseView view)
    {
        base.DestroyViewAndClearByType(dataType, data, view);
        if (selfDuelView == view)
        {
            selfDuelView = null;
        }
    }

    private PlayerView MakePlayer(PlayerModelData player) =>
        player.Uid == _selfUid ? new SelfPlayerView() : player.IsRobot ? new AIPlayerView() : new OtherPlayerView();
}
