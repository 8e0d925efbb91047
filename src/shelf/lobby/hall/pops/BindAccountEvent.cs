/*
 * Decides whether a reminder is due, waits for the hall to be ready, then opens the binding panel
 * and stays until it is closed. OnExcute starts Show without awaiting it, so Complete is what
 * reports the end. A local save entry for each uid limits the ranked reminder.
 */
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>Reminds a guest that his cars are safer with an account: after a sign-in, and once after a ranked match.</summary>
public sealed class BindAccountEvent : HallPopEvent
{
    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static HallModule Hall => Lobby.GetModule<HallModule>()!;

    protected override void OnExcute() => Show().Forget();

    private async GameTask Show()
    {
        try
        {
            // Settled before the wait. After a sign-in the right side is not evaluated, so the
            // ranked match's mark stays unspent.
            bool isDue = Hall.PrevSubModule is LoginModule || IsFirstRankedMatch();
            LoginModule login = Lobby.GetModule<LoginModule>()!;
            // Leaving the hall ends the wait too, which is why the state is asked again below.
            await GameTask.Until(static () => Lobby.GetCurrentState() is not HallModule || (Lobby.IsMainSceneActive() && !Kernel.Inst.UI!.ActiveSelf(PanelName.LoadingPanel)));
            if (isDue && Lobby.GetCurrentState() is HallModule && login.Type is LoginType.Tourist or LoginType.Uid && login.GetLogin(LoginType.Tourist) is { IsShowBindAccount: true })
            {
                Kernel.Inst.UI!.OpenPanel(PanelName.LoginNewBindAccountPanel, true);
                await PanelWaits.UntilClosed(PanelName.LoginNewBindAccountPanel);
            }
        }
        finally
        {
            // In finally, so that an exception above still completes the event.
            Complete(true);
        }
    }

    /// <summary>Once for each player on this machine.</summary>
    private bool IsFirstRankedMatch()
    {
        string key = $"GameTimes_{Kernel.Inst.Account!.Uid}";
        if (EventParam != Const.FromGame || !Hall.LastGameInfo.GameMode.IsRanking() || Kernel.LocalSave.GetInt(key) != 0)
        {
            return false;
        }

        Kernel.LocalSave.SetInt(key, 1);
        return true;
    }
}
