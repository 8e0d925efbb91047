using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What free roam has of its own: convoys, and duels by agreement.</summary>
public class DataManager : GamePlay.DataManager
{
    public FollowInfoModelData? followInfo { get; private set; }

    public new CompareList<FreeRoamMatchInfoModelData, FreeRoamMatchInfo> duelInfos { get; } = new();

    public new FreeRoamMatchInfoModelData? MyDuelData => MyData is { } self ? duelInfos.OriginDatas.Values.FirstOrDefault(duel => duel.ContainsUid(self.Uid)) : null;

    public override void OnInit()
    {
        base.OnInit();
        duelInfos.Setup(
            static message => message.PkId,
            duel => CreateObjectEvent?.Invoke(DataType.DuelInfo, duel, duel.PkId),
            duel => RemoveObjectEvent?.Invoke(DataType.DuelInfo, duel, duel.PkId));
    }

    public override bool CheckDataUpdate() => base.CheckDataUpdate() || duelInfos.Check() || followInfo?.Check() == true;

    public override void OnDestroy()
    {
        duelInfos.Clear();
        base.OnDestroy();
    }

    protected override void OnCommonDataUpdate(Game game)
    {
        base.OnCommonDataUpdate(game);
        GameData data = game.GameData;
        if (NetworkUtil.CheckFieldDirty(data, (int)GameDataRepIndex.GameData_FollowData))
        {
            followInfo = UpdateObject(DataType.FollowInfo, followInfo, data.FollowData, needView: true);
        }

        if (NetworkUtil.CheckFieldDirty(data, (int)GameDataRepIndex.GameData_FreeRoamPk) && data.FreeRoamPk is { } duels)
        {
            UpdateDatas(duelInfos, duels.MatchList);
        }
    }

    protected override void OnOpaqueAction(OpaqueActionModel action)
    {
        if (action.DataType != OpaqueActionModel.DuelArrival)
        {
            base.OnOpaqueAction(action);
        }
        else if (Read<OpaqueActionModel.DuelInfo>(action.Json) is { } arrival)
        {
            foreach (FreeRoamMatchInfoModelData duel in duelInfos.OriginDatas.Values)
            {
                if (duel.ContainsUid(arrival.Uid))
                {
                    duel.OnPlayerArrived?.Invoke(arrival.Uid);
                }
            }
        }
    }
}
