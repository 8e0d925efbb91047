using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Makes the views of a battle. The modes differ only in how they show players and races.</summary>
public abstract class BattleViewManager : ViewManager
{
    protected abstract SelfPlayerView MakeSelf();

    protected abstract AIPlayerView MakeComputerDriver();

    protected abstract OtherPlayerView MakeOther();

    protected abstract DuelViewSelf MakeOwnDuel();

    protected abstract DuelViewOther MakeDuel();

    protected abstract FinalDuelView MakeFinalDuel();

    protected override IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data) => (dataType, data) switch
    {
        (DataType.Player, PlayerModelData player) => Start(Keep(player, MakePlayer(player)), player),
        (DataType.DuelInfo, PKMatchInfoModelData duel) => Start(Keep(duel, MakeDuelView(duel)), duel),
        (DataType.FinalDuel, _) => Start(MakeFinalDuel(), data as FinalDuelInfoModelData),
        (DataType.CarPackInfo, _) => Start(_carPackView = new CarPackView(), data as CarPackData),
        (DataType.Circle, _) => Start(new CircleView(), data as DeadZoneInfoModelData),
        (DataType.Neutral, _) => Start(new NeutralView(), data as NeutralData),
        (DataType.BuffInfo, BuffInfoModelData buff) => Start(BuffView.Create(buff), buff),
        (DataType.SelectInfo, _) => Start(new DuelRewardView(), data as PKRewardInfoV2ModelData),
        (DataType.Born, _) => Start(new BornInfoView(), data as BornInfoModelData),
        (DataType.AirdropInfo, _) => Start(new AirdropInfoView(), data as AirdropInfoModelData),
        (DataType.ShopInfo, _) => Start(new ShopView(), data as ShopInfoModelData),
        _ => null,
    };

    private PlayerView MakePlayer(PlayerModelData player) =>
        player.Uid == _selfUid ? MakeSelf() : player.IsRobot ? MakeComputerDriver() : MakeOther();

    private DuelView MakeDuelView(PKMatchInfoModelData duel) => duel.ContainsUid(_selfUid) ? MakeOwnDuel() : MakeDuel();
}
