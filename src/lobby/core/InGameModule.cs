/*
 * Keeps the lobby out of the way while a match runs. Entering leaves the hall and garage scene and
 * closes open screens; leaving closes the result panels and the voice room. Both stop background
 * audio at once and raise their event last, so listeners run after those calls were made.
 */
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The lobby's place while a match runs.</summary>
public sealed class InGameModule : BaseSubModule
{
    /// <summary>A match is driven with keys; its display has buttons all the same.</summary>
    private const double PointerRestSeconds = 3;

    public override string GetModuleName() => nameof(InGameModule);

    public override void OnEnter()
    {
        PackageTrial.Reach(VisitStage.OnTheWay);
        // The lobby system must be registered by now: this lookup has no null path, unlike the
        // audio one below.
        Core.Inst.GetModule<IGamingPeripheralSystem>()!.LeaveMainAndGarageScene();
        GamingPeripheralSystem.CloseScreens();
        Core.Inst.GetModule<IAudioManager>()?.StopAllBackGround(EStopMode.Immediate);
        Window.PointerRestSeconds = PointerRestSeconds;
        Core.Event.Invoke(UIEventName.EnterInGameModule);
    }

    public override void OnExit()
    {
        Core.Inst.UI?.ClosePanel(PanelName.GameTeamResultPanel);
        Core.Inst.UI?.ClosePanel(PanelName.GameResultPanel);
        Core.Inst.GetModule<IVoiceManager>()?.ExitRoom(null);
        Core.Inst.GetModule<IAudioManager>()?.StopAllBackGround(EStopMode.Immediate);
        // Zero is written whatever the value was before entry; nothing saves the earlier one.
        Window.PointerRestSeconds = 0;
        Core.Event.Invoke(UIEventName.ExitInGameModule);
    }
}
