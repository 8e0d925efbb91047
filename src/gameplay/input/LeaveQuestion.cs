using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What somebody is asked who wants to leave a match: with what it costs him, as the server will settle it.</summary>
internal static class LeaveQuestion
{
    private const string Plain = "InGameSettingsPanel.cs_1";

    /// <summary>The text's key.</summary>
    public static string Key
    {
        get
        {
            if (DataUtils.MyData is not { } self)
            {
                return Plain;
            }

            bool isLastRace = DataUtils.currentGameState == (int)GameState.Final;
            if ((self.IsOut() || isLastRace) && HasMate(self))
            {
                return "InGameSettingsPanel.KeepsPlace";
            }

            if (self.IsOut() || !DataUtils.GameMode.IsRanking())
            {
                return Plain;
            }

            return isLastRace ? DataUtils.finalDuelData?.FinalDuelComplete(self.Uid) == true ? Plain : "InGameSettingsPanel.LastRace"
                : DataUtils.currentGameState < (int)GameState.Final && HasPointsToLose(self) ? "InGameSettingsPanel.CostsPoints" : Plain;
        }
    }

    /// <summary>Says no as soon as whoever is asked now is out, drives again or sees his result, or what he has read no longer holds: a late yes would take him away from that, or cost him more.</summary>
    public static Func<bool> WhileWanted()
    {
        (string Key, bool IsOut, bool HasResult) asked = Now();
        return () => Now() == asked;

        static (string Key, bool IsOut, bool HasResult) Now() => (Key, DataUtils.MyData?.IsOut() == true, PlayManager.Ins is BattlePlayManager { IsPlayOverAnimationFinish: true });
    }

    private static bool HasMate(PlayerModelData self)
    {
        foreach (PlayerModelData player in DataUtils.PlayerDatas.Values)
        {
            if (player.Team.Value == self.Team.Value && player.Uid.Value != self.Uid.Value && player.IsAlive())
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Nobody falls below the points that all begin with.</summary>
    private static bool HasPointsToLose(PlayerModelData self) =>
        self.UserInfo?.RankLevel is not { } rank || Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.RankLevelConfigs.GetOrDefault(Const.MinRanLevel) is not { } lowest || rank.Score > lowest.ScoreNeed;
}
