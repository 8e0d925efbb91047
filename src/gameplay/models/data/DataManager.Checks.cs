using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

// Once a frame the views hear of changes: of one kind in each frame, the most important first.
public partial class DataManager
{
    public static bool SetEquals(HashSet<int> set1, HashSet<int> set2) => set1.SetEquals(set2);

    public override bool CheckDataUpdate() =>
        players.Check()
        || CheckPlayers()
        || airdropDatas.Check()
        || duelInfos.Check()
        || selectInfos.Check()
        || shops.Check()
        || buffInfos.Check()
        || Check(circleData)
        || Check(configData)
        || Check(carPackData)
        || Check(neutralData)
        || Check(bornData)
        || Check(finalDuelData)
        || CheckPosition(otherCheck: false);

    public bool CheckPosition(bool otherCheck)
    {
        if (otherCheck)
        {
            return true;
        }

        foreach (PlayerModelData player in PlayerDatas.Values)
        {
            if (player.PlayerPosition.Check())
            {
                return true;
            }
        }

        return false;
    }

    public override void CheckNotifyEvent()
    {
        if (PlayersInSightChanged)
        {
            PlayersInSightChanged = false;
            Kernel.Event.Invoke(EventName.PlayersInSightChange, PlayersInSight, WatchPlayerData?.Uid.Value ?? 0);
        }

        if (PlayersDataChanged)
        {
            PlayersDataChanged = false;
            Kernel.Event.Invoke(EventName.UI_UpdatePlayerData);
        }
    }

    private static bool Check(IBaseObject? model) => model is not null && model.Check();

    private bool CheckPlayers()
    {
        foreach (PlayerModelData player in PlayerDatas.Values)
        {
            if (player.Check())
            {
                return true;
            }
        }

        return false;
    }
}
