using QaviFramework;
using Tovan.Core.Extends;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How long a match has been looked for, wherever in the lobby the player is.</summary>
public partial class MatchingCountPanel
{
    private long _shownSeconds = -1;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    /// <summary>Whoever owns the room decides. It is opened again with each change of the room.</summary>
    protected override GameTask<bool> OnOpen()
    {
        TsfCloseBtn.SetActive(Kernel.Inst.GetModule<IGamePlay>()?.RoomInfo?.OwnerUid == Kernel.Inst.Account!.Uid);
        return base.OnOpen();
    }

    /// <summary>The hall counts on its own button.</summary>
    protected override void OnUpdate(float dt)
    {
        Count.SceneObject.SetActive(PanelMgr.Inst.GetTopPanel(EPanelLayer.Panel)?.Name != PanelName.HallPanel);
        CommonModule common = Lobby.GetModule<CommonModule>()!;
        long seconds = common.BeginMatchMs == 0 ? 0 : Math.Max(0, DateTimeUtils.FromCurTimeDuration(common.BeginMatchMs / 1000));
        if (seconds != _shownSeconds)
        {
            _shownSeconds = seconds;
            TxtCountDown.Value = DateTimeUtils.ShowTimeSpanStandardText(seconds);
        }
    }

    protected override void OnEventOnCloseAction() => Lobby.GetModule<HallModule>()!.CancelMatch((isCancelled, _) =>
    {
        Close();
        if (isCancelled)
        {
            Kernel.Event.Invoke(UIEventName.CancelMatchPush, 0);
        }
    });
}
