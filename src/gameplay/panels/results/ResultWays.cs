using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What both results offer: home, or a look at those who still drive.</summary>
internal static class ResultWays
{
    /// <summary>Computer drivers cannot be watched.</summary>
    private static bool HasOthersToWatch => !DataUtils.IsGameOver() && DataUtils.PlayerDatas.Values.Any(static player => !player.IsSelf && !player.IsRobot && player.IsAlive());

    /// <summary>The best place that one of the player's team has, as far as it is known.</summary>
    /// <param name="last">While there is none.</param>
    public static int BestPlace(PlayerModelData self, int last) => DataUtils.PlayerDatas.Values
        .Where(player => player.Team == self.Team && player.Rank != 0)
        .Select(static player => player.Rank.Value)
        .Append(last)
        .Min();

    /// <summary>The button goes with the last one whom the player could watch.</summary>
    public static void OfferToWatch(BasePanel result, Component button, bool mayWatch)
    {
        Show();
        result.Listen(EventName.UI_UpdatePlayerState, (_, _) => Show());
        result.Listen(EventName.ON_GAME_STATE_OVER, Show);

        void Show() => button.SceneObject.SetActive(mayWatch && HasOthersToWatch);
    }

    /// <summary>Whoever came from a room that a player has made comes back into it.</summary>
    public static string NameWayBack() => Texts.Of(DataUtils.GameMode.HasNoWaitingRoom() ? "GameResultPanel.BackToRoom" : "GameResultPanel.Back");

    /// <summary>The result goes with the match, behind the loading screen.</summary>
    public static void Leave() => Kernel.Inst.GetModule<IGamePlay>()?.RequestExitGame();

    public static async GameTask Watch(BasePanel result)
    {
        await result.CloseAsync();

        // What he sees from now on ends with a result again.
        (PlayManager.Ins as BattlePlayManager)?.Revive();
        UIUtils.ShowHUDPanel();
        PanelMgr.Inst.Show(PanelName.GameInputControllerPanel, tween: false);
        Kernel.Event.Invoke(EventName.SWITCH_TO_WATCH_MODE);
    }
}
